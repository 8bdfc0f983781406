namespace Willowgate;

/// <summary>Joins auto-fight to the hero, and starts or ends it with maps and teleports.</summary>
sealed class CombatAutoFightFeature : IFeature
{
    /// <summary>The `m_mapType` of a copy that is cleared automatically.</summary>
    const int AutomaticCopy = 3;

    const float CopySearchRange = 15, ResumeSeconds = 1;

    /// <summary>A teleport that comes later than this after an escape scroll has another cause.</summary>
    const float ScrollTimeoutSeconds = 5;

    double _resumesUntil;

    static AutoRealize Routes => AutoRealize.instance;

    public void Register()
    {
        AutoSteps.instance.Decide = static () => AutoFight.instance.Tick(MainCharacter.instance!.controller);
        SceneHelper.At(Stage.Close, ApplyMapRule);
        UIEventEnum.AutoTransfer.Subscribe(OnAutoTransferFlow);
        CharacterManager.instance.Teleported += OnTeleported;
        CharacterManager.instance.Died += static (unit, _) => EndWayTo(unit);
        CharacterManager.instance.Removed += EndWayTo;
        EventDeleManager.instance.refreshSkill += static skill => HealThresholds.CarryOver(skill.m_info);
    }

    static void ApplyMapRule()
    {
        int map = GameGlobalData.instance.mapData.m_mapID;
        var copy = SceneHelper.s_currentMapType == Map_Type.Copy_Map
            ? Copy_infoDefManager.data.Values.FirstOrDefault(row => row.m_mapID == map)
            : null;
        Routes.ClearsCopy = copy?.m_mapType == AutomaticCopy;
        if (Routes.ClearsCopy)
            Routes.BeginAutoFight(true, CopySearchRange);
        else if (copy is not null || SceneHelper.IsInTown)
            Routes.CloseAutoFight();
    }

    static void EndWayTo(CharacterBase unit)
    {
        if (Routes.SkillAuto && unit == GameGlobalData.instance.seleteCharacter)
            Routes.StopFindWay(false);
    }

    void OnAutoTransferFlow(AutoTransferFlow step)
    {
        if (step == AutoTransferFlow.Start)
            _resumesUntil = Routes.AutoFightState ? Clock.Time + ScrollTimeoutSeconds : 0;
    }

    /// <summary>Any teleport has ended auto-fight. After an escape scroll it goes on at the new place.</summary>
    void OnTeleported(CharacterBase unit)
    {
        if (unit is not MainCharacterController hero)
            return;
        // After the later folders have read them.
        hero.After(0, static () => (Routes.UseType, Routes.UseId) = (0, 0));
        if (Clock.Time < _resumesUntil)
            hero.After(ResumeSeconds, Resume);
        _resumesUntil = 0;
    }

    static void Resume()
    {
        if (!Routes.IsAutoMove)
            Routes.Start();
    }
}
