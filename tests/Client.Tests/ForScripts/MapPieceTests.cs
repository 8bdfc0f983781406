using Willowgate.PracticeServer;

namespace Willowgate.Tests.ForScripts;

public sealed class MapPieceTests : InGame
{
    [Fact]
    public void Pieces_of_a_map_load_nearest_first_and_then_from_the_cache()
    {
        Enter();
        string served = Directory.CreateDirectory(Path.Combine(TempFolder, "pieces", Scenes.Current)).FullName;
        for (int i = 0; i < 16; i++)
            File.WriteAllBytes(Path.Combine(served, $"{i}.png"), new Texture(2, 2).ToPng());
        var host = new FileHost();
        OnServer(session => host.Serve(session.Server, "/img/test", Path.GetDirectoryName(served)!));

        for (int visit = 0; visit < 2; visit++)
        {
            var map = new SceneObject("map");
            var pieces = Enumerable.Range(0, 16)
                .Select(i => new SceneObject($"{i}", map) { Position = Hero.Owner.Position + new Vector3(3 - i % 4, 0, 3 - i / 4) * 8 })
                .Select(piece => piece.Add<MeshRenderer>()).ToList();
            map.Add<MapManager>();
            var view = new SceneObject("view").Add<ShowMap>();
            (view.rowNum, view.rect) = (4, 1);
            Flush();
            pieces[0].Owner.Layer = 14;
            view.ShowGrid(pieces[0].Owner);
            Assert.True(MapManager.Instance!.cur_mesh_list is [{ Owner.Name: "15" }, .., { Owner.Name: "0" }]);
            Until(() => pieces.TrueForAll(piece => piece.Shared is [{ Texture: not null }]));
            Assert.Equal(16, host.Given.Count);
        }
    }
}
