namespace Willowgate;

/// The bus between features and windows. Its keys are the numbers in `UIEventEnum`.
public sealed class UIEventManager : EventControler<int>
{
    public static UIEventManager instance => SingleInstance<UIEventManager>.instance;
}
