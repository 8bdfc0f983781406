using System.Collections;
using System.IO.Compression;

namespace Engine.Tests.Templates;

public sealed class Shop : Component
{
    public List<string> Heard { get; } = [];
    public int Price = 1;
    public float Discount;
    public string[] Goods { get; set; } = [];
    public List<Ware> Wares { get; set; } = [];
    public Vector4 Tint { get; set; }
    [Field] SceneObject? title = null;
    [Field] Door? door = null;
    public Door? Entrance;
    public SceneObject? Title => title;
    public Door? Door => door;

    void OnBuy() => Heard.Add("buy");
    void OnSell(Door from, int count) => Heard.Add($"sell {from.Owner.Name} {count}");
    void OnSay(string what, SceneObject to) => Heard.Add($"say {what} to {to.Name}");
    void OnWeigh(DayOfWeek day) => Heard.Add($"weigh on {day}");
    IEnumerator OnWait() { yield return null; Heard.Add("waited"); }
}

public sealed class Ware
{
    public string Name { get; set; } = "";
    public int Count = 1;
}

public sealed class Door : Component
{
    public Signal<int> Opened { get; } = new();
    public int Width { get; set; }
    public void Open(int count) => Opened.Raise(Owner, count);
}

public sealed class Porch : Component
{
    [Field] Door gate = null!;
    [Field] Door? spare = null;
    public Door Gate => spare ?? gate;
}

public sealed class TemplateTests : Headless
{
    readonly string _folder = Directory.CreateTempSubdirectory("content").FullName;

    public TemplateTests()
    {
        App.Start(new() { Headless = true, ContentFolder = _folder, Assemblies = [typeof(TemplateTests).Assembly] });
        Assets.Refresh();
        Write("Shared/Gate", """
            <template>
             <object name="Gate"><Door width="2"/>
              <object name="plate" pos="0,5"/><object name="bolt"><Door width="1"/></object>
             </object>
            </template>
            """);
    }

    void Write(string name, string xml)
    {
        string file = Path.Combine(_folder, "templates", name + ".xml");
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, xml);
    }

    [Theory]
    [InlineData("""<Porch gate="gate"/>""", null)]
    [InlineData("""<Porch bind="names"/>""", null)]
    [InlineData("""<Porch spare="gate"/>""", "House.xml(1): Porch.gate is not bound in House; bind it, or make the field nullable.")]
    [InlineData("""<Porch gate="gait"/>""", "House.xml(1): there is nothing at \"gait\".")]
    public void A_field_that_cannot_be_null_must_be_bound(string component, string? error)
    {
        Write("House", $"""<template> <object> {component} <object name="gate"> <Door/> </object> </object> </template>""");
        Assets.Refresh();

        Assets.Load<Template>("House");

        Assert.Equal(error, Errors.SingleOrDefault());
        Errors.Clear();
    }

    [Fact]
    public void A_templates_assets_are_decoded_before_it_is_assembled()
    {
        string picture = Path.Combine(_folder, "pictures", "sign.png");
        Directory.CreateDirectory(Path.GetDirectoryName(picture)!);
        File.WriteAllBytes(picture, new Texture(8, 8).ToPng());
        Write("Sign", """<template> <object name="Sign"> <Image texture="sign"/> </object> </template>""");
        Assets.Refresh();

        var found = Assets.Seek(typeof(Template), "Sign", null)!.Value;
        var prefetch = new Prefetch(typeof(Template), Assets.Decode(typeof(Template), found)!.Value);
        Assert.True(App.RunUntil(() => prefetch.Ready.IsCompleted, 600));
        File.Delete(picture);
        Assert.Equal(8, Assets.Load<Template>("Sign")!.Clone().Get<Image>()!.Texture!.Width);
    }

    [Fact]
    public void A_template_fills_fields_merges_includes_and_binds_calls_to_its_own_clone()
    {
        Write("UI/Shop", """
            <template>
             <object name="Shop" layer="5">
              <Shop bind="names" price="7" goods="a; b" tint="#ff000080" entrance="gates/left">
               <field name="wares"><item name="rope;long" count="3"/><item name="nail"/></field>
              </Shop>
              <object name="title"/>
              <object name="gates" active="false">
               <include of="Shared/Gate" name="left" pos="-3,0">
                <Door width="4" opened="Shop.OnBuy;Shop.OnSell"/>
                <object name="plate"><Door/></object>
                <object name="added" scale="2"/>
               </include>
               <object name="door"><Door opened="Shop.OnSay('hi; there', @/title);Shop.OnWeigh('Friday');Shop.OnWait"/></object>
              </object>
             </object>
            </template>
            """);
        var template = Assets.Load<Template>("UI/Shop")!;
        var first = template.Clone();
        var second = template.Clone(new SceneObject("holder") { Layer = 9 });
        Assert.Equal("Shop(Clone)", second.Name);
        Assert.Equal(5, second.Child("gates/left/bolt")!.Layer);

        var shop = second.Get<Shop>()!;
        Assert.Equal((7, "a,b", 0.5f), (shop.Price, string.Join(',', shop.Goods), MathF.Round(shop.Tint.W, 1)));
        Assert.Equal(["rope;long 3", "nail 1"], shop.Wares.Select(ware => $"{ware.Name} {ware.Count}"));
        Assert.Same(second.Child("title"), shop.Title);
        Assert.Same(second.Child("gates/door")!.Get<Door>(), shop.Door);

        var left = second.Child("gates/left")!;
        Assert.Same(left.Get<Door>(), shop.Entrance);
        Assert.Equal((4, new Vector3(-3, 0, 0)), (left.Get<Door>()!.Width, left.Position));
        Assert.Equal(["plate", "bolt", "added"], Enumerable.Range(0, left.ChildCount).Select(i => left.Child(i).Name));
        Assert.Equal(new Vector3(0, 5, 0), left.Child("plate")!.Position);

        shop.Entrance!.Open(12);
        shop.Door!.Open(1);
        App.Step();
        App.Step();
        Assert.Equal(["buy", "sell left 12", "say hi; there to title", "weigh on Friday", "waited"], shop.Heard);
        Assert.Empty(first.Get<Shop>()!.Heard);
    }

    [Theory]
    [InlineData("<Shopp/>", "UI/Bad.xml(3): there is no component class \"Shopp\"")]
    [InlineData("<objekt/>", "UI/Bad.xml(3): there is no component class \"objekt\"")]
    [InlineData("<Shop prise='1'/>", "UI/Bad.xml(3): Shop has no field \"prise\"")]
    [InlineData("<Shop price='x'/>", "UI/Bad.xml(3): Shop.Price cannot be \"x\"")]
    [InlineData("<Shop discount='1,5'/>", "UI/Bad.xml(3): Shop.Discount cannot be \"1,5\"")]
    [InlineData("<Shop entrance='no/where'/>", "UI/Bad.xml(3): there is nothing at \"no/where\"")]
    [InlineData("<Shop/><Door opened='Shop.OnBye'/>", "UI/Bad.xml(3): Shop has no method \"OnBye\"")]
    [InlineData("<Shop/><Door opened=\"Shop.OnWeigh('Mittwoch')\"/>", "UI/Bad.xml(3): DayOfWeek has no \"Mittwoch\"")]
    [InlineData("<include of='UI/Bad'/>", "UI/Bad.xml(3): \"UI/Bad\" includes itself")]
    [InlineData("<include of='UI/None'/>", "UI/Bad.xml(3): there is no template \"UI/None\"")]
    public void A_mistake_is_reported_with_file_and_line_and_the_rest_is_built(string line, string message)
    {
        Write("UI/Bad", $"<template>\n<object name='Bad'>\n{line}\n<object name='rest'/></object></template>");
        var template = Assets.Load<Template>("UI/Bad")!;
        Assert.NotNull(template.Root.Child("rest"));
        Assert.StartsWith(message, Errors[0], StringComparison.Ordinal);
        Errors.Clear();
    }

    [Fact]
    public void A_scene_is_activated_as_a_whole_and_keeps_persistent_objects()
    {
        Write("Town", """<template><object name="a"><CallbackRecorder/></object><object name="b"><CallbackRecorder/></object></template>""");
        var stays = new SceneObject("stays") { Persistent = true };
        var goes = new SceneObject("goes");
        var change = Scenes.Load("Town");
        CallbackRecorder.Heard.Clear();
        Assert.True(App.RunUntil(() => change.Done, 600));
        Assert.Equal(["a created", "b created", "a enabled", "b enabled"], CallbackRecorder.Heard.Take(4));
        Assert.Equal((true, false, "Town"), (stays.IsAlive, goes.IsAlive, Scenes.Current));
    }

    [Fact]
    public void A_bundle_comes_before_built_content_until_it_is_closed()
    {
        Write("Sign", """<template><object name="Sign"/></template>""");
        var bundle = Bundle.Open(Pack("one.zip", "Other"))!;
        var other = Assets.Load<Template>("Sign")!;
        Assert.Equal("Other", other.Root.Name);
        Assert.Same(other, Assets.Load<Template>("Sign"));
        bundle.Close(dropLoaded: true);
        Assert.False(other.IsAlive);
        Assert.Equal("Sign", Assets.Load<Template>("Sign")!.Root.Name);
    }

    /// <summary>One running game may update while another one plays.</summary>
    [Fact]
    public void An_open_bundle_can_be_replaced_and_is_read_as_it_was()
    {
        string file = Pack("one.zip", "Old"), newer = Pack("two.zip", "A newer and longer name");
        var bundle = Bundle.Open(file)!;
        File.Move(newer, file, overwrite: true);
        Assert.Equal("Old", bundle.Load<Template>("Sign")!.Root.Name);
        File.Delete(file);
        bundle.Close(dropLoaded: true);
    }

    string Pack(string name, string root)
    {
        string file = Path.Combine(_folder, name);
        using var zip = ZipFile.Open(file, ZipArchiveMode.Create);
        using var entry = new StreamWriter(zip.CreateEntry("templates/Sign.xml").Open());
        entry.Write($"""<template><object name="{root}"/></template>""");
        return file;
    }
}
