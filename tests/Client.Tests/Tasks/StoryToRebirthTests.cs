namespace Willowgate.Tests.Tasks;

/// <summary>The story from its first task to the first rebirth, played by a patient player who does only what it and the game's offers ask for.</summary>
public class StoryToRebirthTests : StoryPlayer
{
    const int Rebirth = 50024, LastTask = 50039;
    const double WindowSeconds = 5, OfferSeconds = 5, MostMinutes = 45;

    /// <summary>Buttons that are pressed whenever they show. Better equipment he leaves to its card, which puts it on after a while.</summary>
    static readonly string[] s_offers = ["UINpcTalk/sure", "UIGuide/BeginBtn", "UISkillTips/使用", "UITitleTips/佩戴"];

    static readonly string[] s_cards = [nameof(UIEquipmentTips), nameof(UISkillTips)];

    double _coveredSince, _contentAt;

    static MainCharacterSkills Skills => MainCharacterSkills.instance;

    static int EmptyButtons => Skills.AllShowSlot.Take(1 + MainCharacterSkills.ButtonCount).Count(static id => id == 0);

    /// <summary>A lesson, a page or an offer is open.</summary>
    static bool IsAsked => UGuideData.instance.IsGuideIng || UIRootInstrance.instance.IsCovered || s_offers.Concat(s_cards).Any(Sees);

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void The_story_leads_to_the_first_rebirth_with_the_best_gear_and_all_skills(int career)
    {
        Begin(career);
        TaskDef[] story = OnServer(static _ => PracticeServer.TasksFeature.Story().ToArray());
        double start = Clock.Time;
        while (!TaskManager.instance.IsCompleteTask(LastTask) || IsAsked || Unused().Any())
        {
            var task = TaskManager.instance.getList.FirstOrDefault();
            string where = $"Level {Helpers.level}, task {task?.taskId}";
            Assert.True(Clock.Time - start < MostMinutes * 60, $"{where}: stuck at {Read("")}");
            Assert.False(Hero.mDead, $"{where}: died.");
            Assert.True(task is null || task.def.m_minLevel <= Helpers.level + 1, $"{where}: it comes too early.");
            string[] unused = [.. Unused()];
            if (unused.Length == 0 || s_cards.Any(Sees))
                _contentAt = Clock.Time;
            Assert.True(Clock.Time < _contentAt + OfferSeconds, $"{where}: {string.Join(", ", unused)}");
            Play(task);
            // To look at the whole screen costs more than a frame.
            Wait(1, LongFrame);
        }

        Assert.InRange((Clock.Time - start) / 60, 8, MostMinutes);
        Assert.Equal(story.Select(static row => row.m_id), Sent<c2gs_complete_task>().Select(static request => request.task_data_id));
        var lessons = GuideDefManager.data.Values.Where(step => step.m_pos.Length > 0 && story.Any(row => row.m_id == step.m_trigger));
        Assert.Empty(lessons.Select(static step => step.m_index).Except(Steps));
        Assert.Equal(1, OnServer(static session => session.Of<PracticeServer.GrowthState>().Rebirth));
        var neverHad = ItemDefManager.data.Values.Where(row => row.m_usetype == (int)ItemUse_Type.SkillBook && row.m_usecareer == career
            && Skills.Find(row.m_param1) is not { m_isLearn: true }).Select(static row => $"{row.m_name} (level {row.m_uselevel})");
        Assert.True(EmptyButtons == 0 && !neverHad.Any(),
            $"Level {Helpers.level}: {EmptyButtons} skill buttons are empty, and he has never had {string.Join(", ", neverHad)}");
    }

    /// <summary>What he has won and could use at once.</summary>
    static IEnumerable<string> Unused()
    {
        foreach (var piece in ItemManager.instance.Equipment.CellItems.Where(ItemManager.instance.IsCanEquip))
            if (EquipMents.instance.GetEquipMentItem(piece.Equipment) is var worn && Power(worn) < Power(piece))
                yield return $"{piece.Name} ({Power(piece)}) is in the bag, {worn?.Name ?? "nothing"} ({Power(worn)}) is worn";
        foreach (var item in ItemManager.instance.Materials.CellItems)
            if ((ItemUse_Type)item.UseType is ItemUse_Type.HolyPet || item.UseType == (int)ItemUse_Type.SkillBook && ItemOffers.IsOffered(item))
                yield return $"{item.Name} is in the bag";
        foreach (var skill in Skills.SkillDic.Values)
            if (skill is { m_isLearn: true, IsPassivitySkill: false, m_slotIndexAllShow: < 0 } && EmptyButtons > 0)
                yield return $"{skill.m_info.m_name} has no button";

        static int Power(Item? item) => item is null ? 0 : item.Fighting + item.AddedFighting;
    }

    void Play(GameTask? task)
    {
        // A page of the story turns by itself.
        bool isCovered = UIRootInstrance.instance.IsCovered && !IsOpen<UITaskState>();
        if (!isCovered)
            _coveredSince = Clock.Time;
        if (UGuideData.instance is { IsGuideIng: true, CurrentGuideGroup: { m_pos.Length: > 0 } step })
            Follow(step);
        else if (s_offers.FirstOrDefault(Sees) is { } offer)
            Press(offer);
        else if (WorkOf(task) is { } work && Sees(work))
            Press(work);
        else if (isCovered && Clock.Time > _coveredSince + WindowSeconds
            && OpenWindows.Except(s_cards).FirstOrDefault(window => Sees($"{window}/close")) is { } open)
            Press($"{open}/close");
        else if (task?.IsGoing != true && Sees("UIMain/离开"))
        {
            Assert.Equal(!Sees("Mission_Party/task_1"), Sees("outMapBtn/dot"));
            if (Sees("outMapBtn/dot"))
                Until(static () => Tips.Contains("任务已完成，离开后可交付"), 6);
            Press("UIMain/离开");
        }
        else if (task?.taskId == Rebirth && Sees($"Mission_Party/{task.taskName}"))
            Press($"Mission_Party/{task.taskName}");
    }
}
