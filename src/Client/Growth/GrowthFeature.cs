namespace Willowgate;

sealed class GrowthFeature : IFeature
{
    public void Register() => GrowthAnswers.Register();
}
