namespace Willowgate;

sealed class GrowthFeature : IFeature
{
    const int RebirthService = 30, RankService = 34, TitleService = 37, LookService = 38, RageService = 40;
    const int TitleUseType = 25;

    public void Register()
    {
        GrowthAnswers.Register();
        GrowthRedDots.Register();
        HolyPets.Register();

        NpcServices.Register(RebirthService, static _ => UICharacter.OpenOwn(CharacterDetailPanelType.reincation));
        NpcServices.Register(RankService, static _ => UIJob.OpenOwn());
        NpcServices.Register(TitleService, static _ => UICharacter.OpenOwn(CharacterDetailPanelType.titlePanel));
        NpcServices.Register(LookService, static _ => UICharacter.OpenOwn(CharacterDetailPanelType.fashionPanel));
        NpcServices.Register(RageService, static _ => UIManager.instance.OpenUI<UIKuangbao>());
        ItemOffers.When(TitleUseType, static item => !UTitleData.instance.HaveTitleList.ContainsKey(item.Param1));
    }
}
