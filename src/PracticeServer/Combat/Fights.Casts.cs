using System.Numerics;
using static Willowgate.Protocol.MainCharacterPkPattern;

namespace Willowgate.PracticeServer;

/// <summary>The casts of roles: whether they are allowed, whom they meet, and what they leave behind.</summary>
sealed partial class Fights
{
    /// <summary>On an uneven line two casts may come closer together than they were made.</summary>
    const double CooldownSlackSeconds = 0.3;

    const double AnnouncementSeconds = 2;
    const int ReachSlack = 1;
    const int AttackSpeedId = (int)Attribute_Type.Attack_Speed, AttackSpeedShareId = (int)Attribute_Type.Attack_Speed_Share;

    /// <summary>The high bits of an id give the kind of unit; the lowest ids of that kind are the `trap` command's.</summary>
    long _lastTrapId = (12L << 47) + (1L << 32);

    /// <summary>A missile is on its way; its request follows when it hits. The cooldown runs from now, and reach is judged now: the
    /// target may walk away meanwhile.</summary>
    public void Announce(Session session, c2gs_skill_effect_req request)
    {
        if (session.Of<SkillBook>().Find(request.skill_id) is { } entry)
        {
            int steps = Ground.Steps(session.Of<RoleLocation>().At, new(request.posx, request.posy));
            entry.Announced = (World.Now, steps <= entry.Row.m_distance_grid + ReachSlack);
        }
        SendToOthers(session, new gs2c_skill_special_effect
        {
            player_id = session.Role, skill_id = request.skill_id, posx = request.posx, posy = request.posy,
        });
    }

    /// <summary>A refusal is silence. One for a target that has just fallen is nobody's fault: the news was still under way.</summary>
    public void Cast(Session session, c2gs_use_skill request)
    {
        var entry = session.Of<SkillBook>().Find(request.skill_id);
        var (began, wasInReach) = World.Now - entry?.Announced?.At < AnnouncementSeconds ? entry!.Announced!.Value : (World.Now, false);
        entry?.Announced = null;
        if ((entry is null ? "he has not learned it" : Fault(session, entry, request.targetid, began, wasInReach)) is { } fault)
        {
            if (Find(session, request.targetid) is not { Health: <= 0 })
                _server.Print($"Skill {request.skill_id} is refused: {fault}");
            return;
        }
        var row = entry!.Row;
        // Whoever came early has to wait for it the next time: the slack makes nobody faster.
        entry.ReadyAt = Math.Max(began, entry.ReadyAt) + CooldownSeconds(session, row);
        entry.Casts++;
        if (row.m_mp > 0)
            session.Of<Progress>().Gain(Property_Type.Mp, -row.m_mp);
        SendToOthers(session,
            new gs2c_use_skill { casterid = session.Role, skillid = row.m_id, targetid = request.targetid, time = request.time });
        // The client has spent the burning blade already, and may light it anew before this blow lands.
        int extraPercent = row.IsPlainAttack && session.Of<Buffs>().RemoveWith(ConditionBit.RagingFire) ? RagingFirePercent : 0;
        int map = session.Of<RoleLocation>().Map;
        if (row.Kind == CommonType.ShoulderDash)
            Charge(session, row, request);
        else
            session.After(row.m_delay_hurt / 1000.0 + LagSeconds, now =>
            {
                if (now.Of<Progress>().Health > 0 && now.Of<RoleLocation>() is { IsOnMap: true } place && place.Map == map)
                    Land(now, row, request, extraPercent);
            });
    }

    string? Fault(Session session, SkillBook.Entry entry, long targetId, double began, bool wasInReach)
    {
        var (row, place) = (entry.Row, session.Of<RoleLocation>());
        if (session.Of<Progress>().Health <= 0 || !place.IsOnMap)
            return "he is dead, or on no map";
        if (entry.IsLocked || row.IsPassive)
            return "it is locked, or passive";
        if (began < entry.ReadyAt - CooldownSlackSeconds)
            return $"it cools down for {entry.ReadyAt - began:0.00} s more";
        if (session.Of<Progress>().Mana < row.m_mp)
            return "too little mana";
        if (row.Kind == CommonType.ShoulderDash && targetId is < 1 or > 8)
            return $"{targetId} is no direction";
        if (row.TargetType == CommonTargetType.MapUseAtSomePoint)
            return Ground.Steps(place.At, SkillRows.CellOf(targetId)) > row.m_distance + ReachSlack ? "the cell is too far" : null;
        if (row.TargetType != CommonTargetType.UseOnATarget)
            return null;
        if (Find(session, targetId) is not { } target || !MayFight(session, target))
            return "the target is gone, or protected by the mode or a safe area";
        return !wasInReach && Math.Min(Ground.Steps(place.At, target.At), Ground.Steps(place.At, target.Next ?? target.At))
            > row.m_distance_grid + ReachSlack
            ? "the target is too far"
            : null;
    }

    /// <summary>Attack speed shortens the cooldown of some skills.</summary>
    static double CooldownSeconds(Session session, SkillDef row)
    {
        var attributes = session.Of<Progress>().Attributes;
        int milliseconds = attributes.GetValueOrDefault(AttackSpeedId) * (GlobalVariableDefManager.GetDataByID(1)?.m_sp_dwindle_base ?? 0);
        return CastTimes.Of(row, new(milliseconds, attributes.GetValueOrDefault(AttackSpeedShareId))).CooldownSeconds;
    }

    Entity? Find(Session session, long id) =>
        World.Entities.FirstOrDefault(entity => entity.Id == id && entity.Map == session.Of<RoleLocation>().Map);

    public static bool IsSafe(int map, Cell cell) =>
        MapDefManager.GetSafeAreaInfoByID(map)?.Any(area => area.Contains(cell.X, cell.Z)) == true;

    static bool MayFight(Session session, Entity target) => target is { CanBeFought: true, IsVisible: true }
        && (target is not FighterEntity player
            || (IsRival(session, player) && !IsSafe(target.Map, target.At) && !IsSafe(target.Map, session.Of<RoleLocation>().At)));

    /// <summary>The rules by which the client chooses its targets. Only the night battle and the
    /// castle war give other players a camp.</summary>
    static bool IsRival(Session session, FighterEntity player)
    {
        var (progress, other) = (session.Of<Progress>(), player.Record);
        if (other.camp != 0 && other.camp == progress[Property_Type.CampID])
            return false;
        return (MainCharacterPkPattern)progress[Property_Type.PkState] switch
        {
            PkPattern_Team => session.Of<Teams>().Own?.Members.Contains(player.Id) != true,
            PkPattern_Faction => session.Of<Role>().Guild is not { Length: > 0 } guild || player.Neighbour.Guild != guild,
            PkPattern_All => true,
            PkPattern_GoodOrEvil => Cells.Numbers(GlobalVariableDefManager.GetDataByID(1)?.m_pk ?? "") is [_, [var redName, ..], ..]
                && other.pk >= redName,
            _ => false,
        };
    }

    Entity[] EnemiesOn(Session session, Func<Cell, bool> isInside) =>
        [.. World.Entities.Where(entity =>
            entity.Map == session.Of<RoleLocation>().Map && isInside(entity.Next ?? entity.At) && MayFight(session, entity))];

    void Land(Session session, SkillDef row, c2gs_use_skill request, int extraPercent)
    {
        var report = new gs2c_skill_effect { casterid = session.Role, skillid = row.m_id, time = request.time };
        var from = session.Of<RoleLocation>().At;
        switch (row.Kind)
        {
            case CommonType.AddBuff:
                Bless(session, row, request.targetid);
                break;
            case CommonType.Summon:
                Summoning?.Invoke(session, row);
                break;
            case CommonType.Trap:
                LayWall(session, row, SkillRows.CellOf(request.targetid));
                break;
            default:
                session.Of<Buffs>().RemoveWith(ConditionBit.Invisible);
                var met = Area(session, row, request.targetid);
                report.effectList.AddRange(met.Select(target => Blow(session, target, row, extraPercent)));
                if (row.Kind == CommonType.Move)
                    Push(session, row, [], met, target => Pushed(target.Map, target.At, DirectionTo(from, target.At), PushCells));
                break;
        }
        Report(session, report);
    }

    Entity[] Area(Session session, SkillDef row, long targetId)
    {
        var from = session.Of<RoleLocation>().At;
        var target = row.TargetType == CommonTargetType.UseOnATarget ? Find(session, targetId) : null;
        var aim = row.TargetType == CommonTargetType.MapUseAtSomePoint ? SkillRows.CellOf(targetId) : target?.Next ?? target?.At ?? from;
        var way = new Vector2(aim.X - from.X, aim.Z - from.Z);
        var around = EnemiesOn(session, cell =>
        {
            var offset = new Vector2(cell.X - from.X, cell.Z - from.Z);
            float ahead = Vector2.Dot(offset, way), aside = Math.Abs(offset.X * way.Y - offset.Y * way.X);
            return row.RangeType switch
            {
                CommonRangeType.CircularRangeEnemy => Ground.Steps(cell, aim) <= row.m_range,
                CommonRangeType.ArcEnemy or CommonRangeType.HalfMoon => Ground.Steps(cell, from) <= row.m_range && ahead >= 0,
                CommonRangeType.LinearRangeEnemy => Ground.Steps(cell, from) <= row.m_range && ahead > 0 && aside < way.Length() * 0.7f,
                _ => false,
            };
        });
        return target is not null && MayFight(session, target) ? [.. around.Prepend(target).Distinct()] : around;
    }

    /// <summary>A heal for a mate leaves the caster without its buff.</summary>
    void Bless(Session session, SkillDef row, long targetId)
    {
        if (row.TargetType == CommonTargetType.UseItOnYourSelfOrATarget && Find(session, targetId) is PlayerEntity { Health: > 0 } mate)
        {
            Heal(session, mate, Damage(session, row));
            return;
        }
        if (row.RangeType == CommonRangeType.CircularRangeAlly)
            foreach (var near in MatesWithin(session, row.m_range))
                Heal(session, near, Damage(session, row));
        if (row.m_powerPercent > 0)
            session.Of<Progress>().Gain(Property_Type.Hp, Damage(session, row));
        foreach (var buff in BuffsOf(row))
            session.Of<Buffs>().Add(buff.m_id);
    }

    IEnumerable<Entity> MatesWithin(Session session, int cells) =>
        (session.Of<Teams>().Own?.Members ?? []).Select(id => Find(session, id)).OfType<Entity>()
        .Where(mate => mate.Health > 0 && Ground.Steps(mate.At, session.Of<RoleLocation>().At) <= cells);

    /// <summary>Over his head, and in the team's list.</summary>
    void Heal(Session by, Entity mate, int amount)
    {
        Sync(mate, Property_Type.Hp, mate.Health = Math.Min(mate.Health + amount, mate.MaxHealth));
        var listed = by.Of<Teams>().Health;
        if (!listed.TryGetValue(mate.Id, out int health))
            return;
        listed[mate.Id] = Math.Min(health + amount, mate.MaxHealth);
        by.Send(new gs2c_team_member_property_sync { player_id = mate.Id, type = (int)Property_Type.Hp, value = listed[mate.Id] });
    }

    void Push(Session session, SkillDef row, push_role_info[] caster, Entity[] met, Func<Entity, Cell> destination)
    {
        var message = new gs2c_skill_push_role_list { castid = session.Role, skill_id = row.m_id };
        message.affect_roles.AddRange(caster);
        foreach (var target in met.Where(target => target is { Health: > 0, CanBePushed: true }))
        {
            target.PlaceAt(destination(target), PushSeconds);
            message.affect_roles.Add(PushOf(target.Id, target.At));
        }
        if (message.affect_roles.Count > 0)
            Report(session, message);
    }

    /// <summary>He runs along his direction, and drives those in his way before him.</summary>
    void Charge(Session session, SkillDef row, c2gs_use_skill request)
    {
        var place = session.Of<RoleLocation>();
        double yaw = (request.targetid - 1) * Math.PI / 4;
        Cell from = place.At, way = new((int)Math.Round(Math.Sin(yaw)), (int)Math.Round(Math.Cos(yaw)));
        place.Put(Pushed(place.Map, from, way, row.m_range), session.Server.Uptime);
        Cell[] path =
            [.. Enumerable.Range(1, Ground.Steps(from, place.At)).Select(step => new Cell(from.X + way.X * step, from.Z + way.Z * step))];
        var met = EnemiesOn(session, path.Contains);
        var report = new gs2c_skill_effect { casterid = session.Role, skillid = row.m_id, time = request.time };
        report.effectList.AddRange(met.Select(target => Blow(session, target, row, 0)));
        Push(session, row, [PushOf(session.Role, place.At)], met, _ => Pushed(place.Map, place.At, way, 1));
        Report(session, report);
    }

    /// <summary>Five traps in a cross, which burn whoever stands in them once a second.</summary>
    void LayWall(Session session, SkillDef row, Cell centre)
    {
        int map = session.Of<RoleLocation>().Map;
        Cell[] cross =
            [centre, new(centre.X, centre.Z - 1), new(centre.X, centre.Z + 1), new(centre.X - 1, centre.Z), new(centre.X + 1, centre.Z)];
        var gone = new gs2c_actor_disapearlist();
        foreach (var cell in cross.Where(cell => Ground.IsFree(map, cell)))
        {
            gone.id_list.Add(++_lastTrapId);
            Report(session, new gs2c_look_info_trap
            {
                id = _lastTrapId, x = Ground.Wire(cell.X), y = Ground.Wire(cell.Z), dx = row.m_id, owner_id = session.Role,
            });
        }
        for (int second = 0; second < row.m_continue_time / 1000; second++)
            session.After(second + 0.2, owner =>
            {
                foreach (var target in owner.Of<RoleLocation>().Map == map ? EnemiesOn(owner, cross.Contains) : [])
                    Burn(owner, target, Effect_Type.Hit, Math.Max(Damage(owner, row) - target.Defence, 1));
            });
        session.After(row.m_continue_time / 1000.0, owner => Report(owner, gone));
    }
}
