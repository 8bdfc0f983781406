namespace Willowgate;

/// <summary>Announces rebirth, and leads to its page.</summary>
[Window(FullScreen = true, Template = "UITaskOpenPanel")]
public sealed class UITaskOpen : UIPanelBase<UITaskOpenPanel, UIDataInfoBase>
{
    /// <summary>The window looks the same for each task.</summary>
    public void OpenPanel(GameTask task) { }
}

public sealed class UITaskOpenPanel : UIPanelControl
{
    void TaskCommpleBtnClick()
    {
        CloseUI();
        TaskJump.Open("UICharacter,1,6");
    }
}
