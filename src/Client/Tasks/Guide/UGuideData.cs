namespace Willowgate;

public enum GuideType { Force_Guide, NoForce_Guide }

public enum GuideTriggerType
{
    OtherGuide, TaskAccept, TaskComplete, TaskRunning, TaskFail, AcceptTask = 6, FinishTask, FinishTaskReally,
    TaskEndPoint
}

public static partial class UIEventEnum
{
    /// <summary>Draw the current step.</summary>
    public static readonly UIEvent GuideShow = new(90012);

    /// <summary>End the step from outside, without going on to the next.</summary>
    public static readonly UIEvent GuideOver = new(90013);

    /// <summary>With true: a skill was put on the bar.</summary>
    public static readonly UIEvent<bool> GuideSkillPlaced = new(90014);

    /// <summary>The guide is about to point at the tracker.</summary>
    public static readonly UIEvent MissionPartyOpen = new(90015);
}

/// <summary>Which steps of the guide are finished, which one shows, and what starts the next. The server keeps the
/// progress as a text: "_1_2_5@0".</summary>
public sealed class UGuideData() : RoleStore<UGuideData>(ResetStep.Role)
{
    public const int WelcomeStep = 1, RebateStep = 2, JoystickStep = 3, AutoFightStep = 5, SkillSlotStep = 15, FlyGuideIndex = 88;

    /// <summary>Later steps are reported when the role leaves.</summary>
    const int LastStepReportedAtOnce = 10;

    const string WindowsAnchor = "Anchor(Center)/";

    readonly List<int> _finished = [];

    /// <summary>The connected server has told the role's progress, or that has changed. Before that,
    /// sending it would wipe the server's.</summary>
    bool _isKnown;

    /// <summary>The connection was lost, and the server has not heard of later steps: its next text only adds to them.</summary>
    bool _isAhead;

    /// <summary>The step that showed when the connection was lost.</summary>
    GuideDef? _suspended;

    public int CurrentIndex { get; private set; } = WelcomeStep;

    /// <summary>The step that shows or was shown last.</summary>
    public GuideDef? CurrentGuideGroup { get; private set; }

    public bool IsGuideIng { get; private set; }

    /// <summary>When the last lesson ended.</summary>
    internal double ClosedAt { get; private set; } = double.NegativeInfinity;

    public bool IsFlyGuideTager { get; set; }
    public int FlyGuideNum { get; private set; }
    public int RushValCount { get; private set; }
    public int RebateCount { get; private set; }

    public string OverGroup => $"{string.Concat(_finished.Select(step => $"_{step}"))}@{FlyGuideNum}";

    public void RushValRebate(int rushValCount, int rebateCount)
    {
        (RushValCount, RebateCount) = (rushValCount, rebateCount);
        if (IsGuideIng && CurrentIndex == RebateStep)
            Start(CurrentGuideGroup!);
    }

    /// <summary>The step is still to come.</summary>
    public bool HavThisGuide(int index) => !_finished.Contains(index);

    /// <summary>Of several steps with one trigger the last says whether the lesson is over. Until then it begins with the first.</summary>
    public bool HavThisGuide(GuideTriggerType type, int task) => HavThisGuide(StepsOf(type, task).LastOrDefault()?.m_index ?? 0);

    /// <summary>A rebate that the player has not claimed comes first.</summary>
    public void TriggerGuide(GuideTriggerType type, int task)
    {
        bool isRebateLeft = RushValCount > 0 && !HavThisGuide(WelcomeStep) && HavThisGuide(RebateStep);
        var step = isRebateLeft ? GuideDefManager.GetDataByID(RebateStep) : null;
        if (HavThisGuide(type, task))
            step ??= StepsOf(type, task).FirstOrDefault();
        if (step is not null)
            Start(step);
    }

    /// <summary>Goes on to the step after the current one. The overlay closes when that is finished or unknown.</summary>
    public void TriggerGuide()
    {
        int next = CurrentGuideGroup?.m_next ?? WelcomeStep;
        if (next != 0 && HavThisGuide(next) && GuideDefManager.GetDataByID(next) is { } step)
            Start(step);
        else
            Close();
    }

    /// <summary>The player has done the step that shows.</summary>
    public void FinishStep()
    {
        if (!IsGuideIng)
            return;
        OverGuide();
        TriggerGuide();
    }

    /// <summary>Ends the current step and records it.</summary>
    public void OverGuide()
    {
        if (CurrentIndex < 0)
            _finished.Clear();
        else if (HavThisGuide(CurrentIndex))
            _finished.Add(CurrentIndex);
        _isKnown = true;
        Close();
        if (CurrentIndex <= LastStepReportedAtOnce)
            SendMessage();
    }

    /// <summary>Ends the guide at once. An unclaimed rebate is not recorded.</summary>
    public void Abort()
    {
        if (IsGuideIng && CurrentIndex != RebateStep)
            OverGuide();
        Close();
        _suspended = null;
    }

    /// <summary>Hides the step without recording it. `Resume` shows it again.</summary>
    public void Suspend()
    {
        (_isKnown, _isAhead) = (false, _isKnown || _isAhead);
        if (!IsGuideIng)
            return;
        _suspended = CurrentGuideGroup;
        Close();
    }

    public void Resume()
    {
        // The server has kept the role, and need not repeat what it has told.
        _isKnown |= _isAhead;
        if (_suspended is { } step && HavThisGuide(step.m_index) && !IsGuideIng)
            Start(step);
        _suspended = null;
    }

    public void InitOverGuide(string progress)
    {
        string[] halves = progress.Split('@');
        int[] before = _isAhead ? [.. _finished] : [];
        _isAhead = false;
        _finished.Clear();
        _finished.AddRange(halves[0].Split('_').Where(piece => int.TryParse(piece, out _)).Select(int.Parse).Union(before));
        if (halves.Length > 1)
            FlyGuideNum = TaskTarget.NumberIn(halves[1]);
        _isKnown = true;
        if (!HavThisGuide(CurrentIndex))
            Close();
    }

    public void SendMessage()
    {
        if (_isKnown && Game.mServer == LoginFlow.GameServer)
            GatewayClient.Inst.Send(new c2gs_new_handler_guide { guide = OverGroup });
    }

    /// <summary>The player has done already what the step teaches. Its button would undo it.</summary>
    public static bool IsDone(GuideDef step) => step.m_index == AutoFightStep && AutoRealize.instance.AutoFightState;

    static IEnumerable<GuideDef> StepsOf(GuideTriggerType type, int task) =>
        GuideDefManager.data.Values.Where(step => step.m_triggerType == (int)type && step.m_trigger == task);

    void Start(GuideDef step)
    {
        CurrentGuideGroup = step;
        CurrentIndex = step.m_index;
        if (CurrentIndex == RebateStep && RushValCount == 0)
        {
            TriggerGuide();
            return;
        }
        if (IsDone(step))
        {
            OverGuide();
            TriggerGuide();
            return;
        }
        IsGuideIng = true;
        ClickCheck.instance.SetCheck(false);
        TaskAutoProcess.instance.Stop();
        // Behind a window he waits.
        if (step.m_pos.StartsWith(WindowsAnchor, StringComparison.Ordinal))
            TaskTravel.StopHero();
        if (UIManager.instance.OpenUI(nameof(UIGuide)) is null)
            Abort();
    }

    void Close()
    {
        if (!IsGuideIng)
            return;
        IsGuideIng = IsFlyGuideTager = false;
        ClosedAt = Clock.Time;
        UIManager.instance.CloseUI<UIGuide>();
        ClickCheck.instance.SetCheck(true);
        TaskUnderWay.instance.GoOn();
        UIEventManager.instance.OnEvent(UIEventEnum.MainTaskCountdown);
    }

    [MessageHandler]
    static void Processergs2c_new_handler_guide(gs2c_new_handler_guide message) => instance.InitOverGuide(message.guide);

    [MessageHandler]
    static void Processergs2c_rushval_rebate_info(gs2c_rushval_rebate_info message) =>
        instance.RushValRebate(message.rushval_count, message.rebate_count);
}
