namespace Willowgate;

/// <summary>Shows and hides its object, for buttons of templates.</summary>
[Scripted]
public class BaseControlUnit : Component
{
    public void Enable() => Owner.Active = true;
    public void Disable() => Owner.Active = false;
}
