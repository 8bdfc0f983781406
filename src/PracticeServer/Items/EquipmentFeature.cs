namespace Willowgate.PracticeServer;

/// <summary>Putting equipment on and taking it off.</summary>
sealed class EquipmentFeature : IServerFeature
{
    const int StrangerCoat = 10199, StrangerWeapon = 10212, OtherCoat = 10117, OtherWeapon = 10213;

    public void Register(Server server)
    {
        server.Entering += SendWorn;
        server.OnDeed<c2gs_equip_item>(Wear);
        server.OnDeed<c2gs_unequip_item>(TakeOff);
        server.Command("dress", "the stranger in the town changes coat and weapon", () => DressStranger(server));
        server.Command("itemluck", "sets the luck of the worn weapon", static (Session session, int luck) =>
            session.Send(new gs2c_item_lucky { item_id = WeaponOf(session).id, lucky = WeaponOf(session).lucky = luck }));
        server.Command("gem", "sends the answers of strengthening, socket and inlay; the weapon becomes bound", SendGemAnswers);
    }

    static void SendWorn(Session session, gs2c_player_property property)
    {
        var worn = session.Of<WornItems>();
        if (!worn.IsFurnished)
            session.Silently(Furnish);
        property.equips.AddRange(worn.Items);

        void Furnish()
        {
            worn.Place(Bag.NewItem(new(session.Of<Role>().Coat)));
            worn.Place(Bag.NewItem(new(session.Of<Role>().Weapon)));
            worn.IsFurnished = true;
            worn.Recount();
        }
    }

    static void Wear(Session session, c2gs_equip_item request)
    {
        if (session.Server.OwnParts.TryGetValue(request.part, out var own))
        {
            own.Wear(session, request.index);
            return;
        }
        var bag = session.Of<Bag>();
        if (bag.At(BagKind.Equipment, request.index) is not { } item || ItemDefManager.GetDataByID(item.item_id) is not { } row
            || row.m_equipment != request.part)
        {
            session.Tip(BagFeature.NoItem);
            return;
        }
        if (!WornItems.Suits(session, row))
            return;
        var worn = session.Of<WornItems>();
        bag.TakeOut(BagKind.Equipment, request.index);
        if (worn[request.part] is { } old)
            bag.Put(BagKind.Equipment, request.index, old, isQuiet: true);
        worn.Wear(item, request.index);
        session.Did(DeedKind.Wore, item.item_id);
    }

    /// <summary>The piece comes into the bag after the client has looked for better equipment, so that
    /// it is not offered again at once.</summary>
    static void TakeOff(Session session, c2gs_unequip_item request)
    {
        if (session.Server.OwnParts.TryGetValue(request.part, out var own))
            own.TakeOff(session, request.part);
        else if (session.Of<Bag>().FirstFreeSlot(BagKind.Equipment) is not { } slot)
            session.Tip(Bag.NoRoomIn(BagKind.Equipment));
        else if (session.Of<WornItems>().TakeOff(request.part) is { } item)
            session.Of<Bag>().Put(BagKind.Equipment, slot, item, isQuiet: true);
        else
            session.Tip(BagFeature.NoItem);
    }

    static item_info WeaponOf(Session session) =>
        session.Of<WornItems>()[WornItems.WeaponPart] ?? throw new CommandException("the hero has no weapon");

    static void SendGemAnswers(Session session)
    {
        var weapon = WeaponOf(session);
        weapon.bind = 1;
        session.Send(new gs2c_equip_streng { result = 1, equipOnlyId = weapon.id });
        session.Send(new gs2c_stone_hole { equip_id = weapon.id });
        session.Send(new gs2c_stone_inlay { equip_id = weapon.id, op_type = (int)InlayChange.Inlaid, bind = weapon.bind });
    }

    static void DressStranger(Server server)
    {
        var world = server.Shared<Population>();
        var stranger = world.Entities.OfType<Stranger>().FirstOrDefault() ?? throw new CommandException("\"stranger\" brings him");
        var look = stranger.Record;
        (look.coat, look.weapon) = look.coat == StrangerCoat ? (OtherCoat, OtherWeapon) : (StrangerCoat, StrangerWeapon);
        foreach (var (part, item) in ((int, int)[])[(WornItems.CoatPart, look.coat), (WornItems.WeaponPart, look.weapon)])
            world.Broadcast(stranger,
                new gs2c_sync_equip_event { player_id = stranger.Id, is_equip = 1, part = part, equip_data_id = item });
    }
}

public sealed partial class Server
{
    /// <summary>Parts whose items lie in no bag. Their feature gets the request's index to wear, and the part to take off.</summary>
    internal Dictionary<int, (Action<Session, int> Wear, Action<Session, int> TakeOff)> OwnParts { get; } = [];
}
