namespace Willowgate.Tests.ForScripts;

public class AtlasMakerTests : ClientTest
{
    [Fact]
    public void Transparent_borders_become_padding()
    {
        var entry = Assert.Single(AtlasMaker.CreateSprites([Noise(64, new(10, 4, 40, 56)), new Texture(8, 8)]));
        Assert.Equal((new Rect(0, 0, 40, 56), new Vector4(10, 4, 14, 4)), (entry.Rect, entry.Padding));
    }

    [Fact]
    public void An_edit_keeps_the_other_pictures_and_an_atlas_that_shared_them()
    {
        var atlas = new Atlas();
        foreach (int side in (int[])[30, 7, 90, 18, 55])
            AtlasMaker.AddOrUpdate(atlas, Noise(side), $"p{side}");
        atlas.Find("p18")!.Border = new(1, 2, 3, 4);
        var twin = new Atlas { Texture = atlas.Texture };
        twin.Pictures.AddRange(atlas.Pictures);
        twin.Changed();

        AtlasMaker.AddOrUpdate(atlas, Noise(41), "added");
        AtlasMaker.AddOrUpdate(atlas, Noise(64), "p18");
        Assert.Equal(["added", "p18", "p30", "p55", "p7", "p90"], atlas.Pictures.Select(picture => picture.Name));
        Assert.Equal(new(1, 2, 3, 4), atlas.Find("p18")!.Border);
        AssertHolds(atlas, 41, 64, 30, 55, 7, 90);

        AtlasMaker.UpdateAtlas(atlas, []);
        Assert.Equal((null, 0, true), (atlas.Texture, atlas.Pictures.Count, twin.Texture!.IsAlive));
        AssertHolds(twin, 18, 30, 55, 7, 90);
    }

    [Fact]
    public void Pictures_that_do_not_fit_leave_the_atlas_unchanged()
    {
        var atlas = new Atlas();
        AtlasMaker.AddOrUpdate(atlas, Noise(9), "small");
        AtlasMaker.atlasTrimming = false;
        AtlasMaker.AddOrUpdate(atlas, new Texture(4096, 1), "wide");
        Assert.Single(TakeErrors());
        AssertHolds(atlas, 9);
    }

    /// <summary>Pictures that overlapped would spoil each other's pixels.</summary>
    static void AssertHolds(Atlas atlas, params int[] sides) =>
        Assert.Equal(sides.Select(side => Noise(side).Pixels()), atlas.Pictures.Select(picture => AtlasMaker.ExtractSprite(atlas, picture.Name)!.tex.Pixels()));

    static Texture Noise(int side, Rect? visible = null)
    {
        byte[] pixels = new byte[side * side * 4];
        new Random(side).NextBytes(pixels);
        for (int i = 0; i < side * side; i++)
            pixels[i * 4 + 3] = visible?.Contains(new(i % side, i / side)) == false ? byte.MinValue : byte.MaxValue;
        var texture = new Texture(side, side);
        texture.SetPixels(pixels);
        return texture;
    }
}
