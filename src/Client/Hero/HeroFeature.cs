namespace Willowgate;

sealed class HeroFeature : IFeature
{
    public void Register() => HeroStages.Register();
}
