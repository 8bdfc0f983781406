namespace Willowgate;

sealed class LoginFeature : IFeature
{
    public void Register() => LoginRoad.Begin();
}
