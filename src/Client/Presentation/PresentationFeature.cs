namespace Willowgate;

sealed class PresentationFeature : IFeature
{
    public void Register()
    {
        UIBind.Register();
        IRoleFigure.Current = new RoleFigures();
    }
}
