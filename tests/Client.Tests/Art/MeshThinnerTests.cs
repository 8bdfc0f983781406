using System.Numerics;
using Willowgate.ContentBuilder.Art;
using Willowgate.ContentBuilder.Art.Figures;

namespace Willowgate.Tests.Art;

public sealed class MeshThinnerTests
{
    const int Skin = 1, Cap = 2, Eye = 3;

    [Fact]
    public void A_thinner_head_keeps_its_shape_its_colours_and_its_eyes()
    {
        var mesh = new MeshBuilder(new());
        mesh.Globe(Heads.Middle, Heads.Size, Heads.Skull, Skin, 34, paint: direction => direction.Y > .5f ? Cap : Skin);
        mesh.Spot(Heads.Middle, Heads.Size, Heads.Skull, .4f, -.1f, .13f, .2f, Eye);
        var before = mesh.Vertices.ToArray();
        int wanted = mesh.Triangles * 3 / 10;

        MeshThinner.Thin(mesh, wanted);

        Assert.InRange(mesh.Triangles, wanted - 2, wanted);
        Assert.Equal(Of(before, Eye), Of(mesh.Vertices, Eye));
        foreach (int cell in (int[])[Skin, Cap])
            foreach (var side in (Vector3[])[Vector3.UnitX, -Vector3.UnitX, Vector3.UnitY, -Vector3.UnitY, Vector3.UnitZ, -Vector3.UnitZ])
                Assert.Equal(Reach(before, cell, side), Reach(mesh.Vertices, cell, side), .01f);
    }

    static IEnumerable<Vertex> Of(IEnumerable<Vertex> vertices, int cell) => vertices.Where(vertex => vertex.Cell == cell);

    static float Reach(IEnumerable<Vertex> vertices, int cell, Vector3 side) => Of(vertices, cell).Max(vertex => Vector3.Dot(vertex.Place, side));
}
