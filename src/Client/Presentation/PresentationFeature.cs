namespace Willowgate;

sealed class PresentationFeature : IFeature
{
    public void Register()
    {
        UIBind.Register();
        EffectManager.Register();
        IRoleFigure.Current = new RoleFigures();
    }
}
