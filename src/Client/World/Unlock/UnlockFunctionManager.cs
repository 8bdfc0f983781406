namespace Willowgate;

public enum Function_Type
{
    Skill_Fun = 1, Strong_Fun, CopyMap_Fun, Refine_Fun, Fight_Fun, Gem_Fun, Day_Fun, Wing_Fun, Sky_City_Fun, DreamLand_Fun, Unknown_Fun,
    BossHome_Fun, Tower_Fun, Camp_Fun, Guild_Fun, Medal_Fun, CopyMap2_Fun, Ranking_Fun, Passivity_Skill, Equipment_Star, Team_Tower_Fun,
    Soul_Fun, GodSoldier_Fun, MagicWeapon_Fun, GodArmor_Fun, RefiningSoul_Fun,
}

public static partial class UIEventEnum
{
    /// <summary>The server has confirmed the hand-in of the task with this id.</summary>
    public static readonly UIEvent<int> TaskHandedIn = new(13003);
}

/// <summary>Functions that a task unlocks. A function without a row is never locked.</summary>
public sealed class UnlockFunctionManager : SingleInstance<UnlockFunctionManager>
{
    const int FinishTaskFirstText = 70299;

    readonly Dictionary<Function_Type, int> m_funDic = [];

    /// <summary>The text id of the function's name, by task.</summary>
    readonly Dictionary<int, int> m_nameDic = [];

    /// <summary>A task unlocks one function: of two rows that name it, the first counts.</summary>
    public UnlockFunctionManager()
    {
        foreach (var row in UnlockDefManager.data.Values)
            if (m_nameDic.TryAdd(row.m_taskId, row.m_name))
                m_funDic[(Function_Type)row.m_id] = row.m_taskId;
    }

    public bool IsUnlockByFunctionType(Function_Type function) => !IsUnlockByID(function) || IsUnlockFun(function);

    /// <summary>The function has a task, and that is handed in.</summary>
    public bool IsUnlockFun(Function_Type function) =>
        m_funDic.TryGetValue(function, out int task) && CompletedTasks.instance.Contains(task);

    /// <summary>Some task unlocks the function.</summary>
    public bool IsUnlockByID(Function_Type function) => m_funDic.ContainsKey(function);

    /// <summary>The task unlocks some function.</summary>
    public bool IsUnlockByTaskID(int taskId) => m_nameDic.ContainsKey(taskId);

    public string GetName(int taskId) => m_nameDic.TryGetValue(taskId, out int text) ? Helpers.Language(text) : "";

    /// <summary>Tells the player which task unlocks the function.</summary>
    public void ShowUnlockTaskName(Function_Type function)
    {
        if (m_funDic.TryGetValue(function, out int task))
            ShowTaskNeeded(task);
    }

    /// <summary>Tells the player to finish this task first. Shows nothing for a task without a row.</summary>
    public static void ShowTaskNeeded(int taskId)
    {
        if (TaskDefManager.GetDataByID(taskId) is { } task)
            UIHelper.ShowHintOnlyOK(string.Format(Helpers.Language(FinishTaskFirstText), Helpers.Language(task.m_taskName)));
    }
}
