namespace Willowgate;

sealed class ItemsWorkFeature : IFeature
{
    public void Register()
    {
        WorkMessages.Register();
        SceneHelper.At(Stage.Close, RebirthAddFightTip.OpenAfterRevival);
        // New rules for each role: a rule remembers that its function is unlocked and its reminder is on.
        PlayerData.Entering += static (_, _) =>
        {
            RedDotManager.instance.Register(new RedDot_EquipForge());
            RedDotManager.instance.Register(new RedDot_EquipUpStar());
            RedDotManager.instance.Register(new RedDot_Hechengcheng());
        };
    }
}
