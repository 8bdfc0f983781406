namespace Willowgate;

sealed class SceneFeature : IFeature
{
    public void Register() => MapScenes.Begin();
}
