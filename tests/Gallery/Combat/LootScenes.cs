namespace Willowgate.Gallery;

static class LootScenes
{
    [Scene("loot")]
    static void Ground(Driver game)
    {
        game.Enter();
        var loot = DropItemManager.instance;
        loot.AutoPick = false;
        var at = Driver.Hero.At;
        long id = 0;
        SystemSettingManager.instance.AddItemRedName(20103);
        SystemSettingManager.instance.AddItemInNoPick(20113, SystemSettingManager.NoPickup);
        for (int quality = 1; quality <= 7; quality++)
            loot.Add(++id, new(at.X - 8 + 2 * quality, at.Z + 4), 10210 + quality, 0, 0);
        loot.Add(++id, new(at.X - 4, at.Z + 2), 20103, 0, 0);
        loot.Add(++id, new(at.X - 4, at.Z), 20113, 0, 0);
        loot.Add(++id, new(at.X - 2, at.Z), 10213, ownerId: 1, protectionSeconds: 30);
        int[] pile = [1, 20003, 21510, 20013, 10115, 20101, 21404, 1, 20022, 21302, 10226, 20114];
        foreach (var (index, item) in pile.Index())
            loot.Add(++id, new(at.X + 3 + index % 4, at.Z - 1 + index / 4), item, 0, 0);
        game.Wait(3, 0.1);
    }

    [Scene("gathering")]
    static void GatheringBar(Driver game)
    {
        game.Enter();
        Gathering.instance.Begin(() => { });
        game.Wait(1.8);
    }
}
