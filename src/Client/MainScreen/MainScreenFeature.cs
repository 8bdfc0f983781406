namespace Willowgate;

sealed class MainScreenFeature : IFeature
{
    public void Register()
    {
        SceneHelper.At(Stage.Clear, static () => UIManager.instance.CloseUI<UIMain>());
        SceneHelper.At(Stage.Over, OpenMainScreen);
        SceneHelper.At(Stage.Close, OpenMainScreen);
    }

    static void OpenMainScreen() => UIManager.instance.OpenUI<UIMain>();
}
