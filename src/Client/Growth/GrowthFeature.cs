namespace Willowgate;

sealed class GrowthFeature : IFeature
{
    public void Register()
    {
        GrowthAnswers.Register();
        GrowthRedDots.Register();
        HolyPets.Register();

        NpcServices.Register(NpcServices_Type.NPC_Rein, static _ => UICharacter.OpenOwn(CharacterDetailPanelType.reincation));
        NpcServices.Register(NpcServices_Type.NPC_Job, static _ => UIJob.OpenOwn());
        NpcServices.Register(NpcServices_Type.NPC_Title, static _ => UICharacter.OpenOwn(CharacterDetailPanelType.titlePanel));
        NpcServices.Register(NpcServices_Type.NPC_Fishion, static _ => UICharacter.OpenOwn(CharacterDetailPanelType.fashionPanel));
        NpcServices.Register(NpcServices_Type.NPC_Kuangbao, static _ => UIManager.instance.OpenUI<UIKuangbao>());
        ItemOffers.When((int)ItemUse_Type.Title, static item => !UTitleData.instance.HaveTitleList.ContainsKey(item.Param1));
    }
}
