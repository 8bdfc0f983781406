namespace Willowgate;

/// Announces rebirth, and leads to its page.
[Window(FullScreen = true, Template = "UITaskOpenPanel")]
public sealed class UITaskOpen : UIPanelBase<UITaskOpenPanel, UIDataInfoBase>
{
    /// The window looks the same for each task.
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
