namespace Willowgate;

sealed class UIFeature : IFeature
{
    const int ClickSound = 4001;

    public void Register()
    {
        _ = UIRootInstrance.instance;
        IStage.Current = new WindowStage();
        GameUnitCreater.CreateScriptWindow = UIManager.CreateScriptWindow;
        SynthesisDefManager.Missing = UIHelper.ShowMissing;
        UIEventEnum.RunModeKnown.Subscribe(DebugView.Begin);
        Button.AnyClicked = static _ => AudioPlayHelper.PlaySFX(ClickSound);
    }
}
