namespace Willowgate;

/// <summary>Pairs the server's hit reports with the casts on screen, so that each report is shown once and not before its blow.</summary>
public sealed class SkillUseCheckManager : SingleInstance<SkillUseCheckManager>, ICastDisplay
{
    const double KeepSeconds = 5;

    sealed class SkillUseInfo(long caster, long time)
    {
        public (long Caster, long Time) Key { get; } = (caster, time);
        public double Expires { get; } = Clock.Time + KeepSeconds;

        /// <summary>No report is shown before this moment.</summary>
        public double Due { get; set; }

        /// <summary>The cast has visibly hit.</summary>
        public bool MShow { get; set; }
        public Queue<(int Skill, List<skill_effect> Targets)> MEffectList { get; } = [];
    }

    readonly Dictionary<(long Caster, long Time), SkillUseInfo> _mDic = [];
    readonly Queue<SkillUseInfo> _byAge = [];

    /// <summary>How many casts are known.</summary>
    public int Count => _mDic.Count;

    /// <summary>A report was shown: its caster, skill and targets.</summary>
    public event Action<long, int, List<skill_effect>>? Shown;

    internal static void Register()
    {
        ICastDisplay.Current = instance;
        SceneHelper.At(Stage.Clear, instance.Clear);
        WorldReset.Register(ResetStep.Units, instance.Clear);
    }

    void Clear()
    {
        while (_byAge.TryDequeue(out var cast))
            cast.MEffectList.Clear();
        _mDic.Clear();
    }

    /// <summary>Registers a cast that begins now. Its reports wait for the skill's delay.</summary>
    public void Use(long caster, int skill, long time)
    {
        if (SkillDefManager.GetDataByID(skill) is { m_delay_hurt: > 0 } row)
            Take(caster, time).Due = Clock.Time + row.m_delay_hurt / 1000.0;
    }

    public void Show(long caster, int skill, long time)
    {
        var cast = Take(caster, time);
        cast.MShow = true;
        if (Clock.Time >= cast.Due)
            Flush(cast);
    }

    /// <summary>A report has arrived. It is shown now if its blow has landed, else when that is due, or by the next step.</summary>
    public void ProcessSkillEffect(long caster, int skill, long time, List<skill_effect> targets)
    {
        var cast = Take(caster, time);
        cast.MEffectList.Enqueue((skill, targets));
        HitDisplay.NoteDeaths(caster, targets);
        if (Clock.Time >= cast.Due && (cast.MShow || cast.Due > 0 || caster == 0))
            Flush(cast);
        else
            ReCheckLater(cast);
    }

    void ReCheckLater(SkillUseInfo cast) =>
        TimeTaskManager.instance.AddTask(_ => ReCheck(cast), (float)Math.Max(cast.Due - Clock.Time, 0.01), null);

    void ReCheck(SkillUseInfo cast)
    {
        if (Clock.Time >= cast.Due)
            Flush(cast);
        else
            ReCheckLater(cast);
    }

    void Flush(SkillUseInfo cast)
    {
        while (cast.MEffectList.TryDequeue(out var report))
        {
            HitDisplay.Show(cast.Key.Caster, report.Skill, report.Targets);
            Shown?.Invoke(cast.Key.Caster, report.Skill, report.Targets);
        }
    }

    SkillUseInfo Take(long caster, long time)
    {
        while (_byAge.TryPeek(out var oldest) && oldest.Expires <= Clock.Time)
            _mDic.Remove(_byAge.Dequeue().Key);
        if (!_mDic.TryGetValue((caster, time), out var cast))
            _byAge.Enqueue(_mDic[(caster, time)] = cast = new(caster, time));
        return cast;
    }
}
