namespace Willowgate.Tests.ForScripts;

public sealed class XmlConfigMapTests
{
    [Fact]
    public void A_layout_file_lists_npcs_monsters_doors_and_safe_areas()
    {
        const string At = """<position><x value="12.5"/><y value="30"/><z value="2"/></position>""";
        var map = new XmlConfigMap($"""
            <root><map>
             <npcdef class="NpcDef"> <npc><id value="5"/>{At}</npc> <npc><id value="5"/></npc> <npc><id value="16777217"/></npc> </npcdef>
             <monsterdef class="MonsterDef"> <m><id value="3"/><number value="4"/><radius value="1.5"/>{At}</m> </monsterdef>
             <doors class="PortalDef"> <p><id value="9"/>{At}<radius value="x"/></p> </doors>
             <other class="NpcDef"> <npc><id value="8"/></npc> </other>
             <safeareadef class="SafeAreaDef"> <a>{At}{At}<other/></a> </safeareadef>
            </map></root>
            """);
        Assert.Equal([new(5, new(12.5f, 2, 30)), new(16777217, default)], map.Npcs.Values);
        Assert.Equal(new MonsterInfo(3, 4, new(12.5f, 2, 30), 1.5f), Assert.Single(map.Monsters));
        Assert.Equal(new PortalInfo(9, new(12.5f, 2, 30), default, 0), Assert.Single(map.Portals).Value);
        Assert.Equal([new(12.5f, 2), new(12.5f, 2), default], Assert.Single(map.SafeAreas).safeArea);
    }
}
