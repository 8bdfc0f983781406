namespace Engine.Tests.Templates;

public sealed class AskName : Component
{
    public static string Taken { get; set; } = "";

    public TextField entry = null!;
    public SceneObject note = null!;
    public int maxLetters;

    protected override void OnEnabled()
    {
        entry.Value = "";
        note.Active = false;
    }

    void OnCancel() => Owner.Active = false;

    async void OnOk()
    {
        string name = entry.Value.Trim();
        if (name.Length == 0 || name.Length > maxLetters)
            return;
        bool isFree = await Task.Run(() => name != Taken);
        if (!IsAlive || !Owner.ActiveInScene)
            return;
        if (isFree)
            OnCancel();
        else
            note.Active = true;
    }
}

public sealed class ItemCell : Component
{
    public Sprite icon = null!;
    public FramePlayer quality = null!;
    public Label count = null!;
    public SceneObject[] marks = [];
    public Vector4[] colors = [];

    [Own] public int Clicks { get; private set; }

    void OnClick() => Clicks++;
}

/// <summary>A dialog and a list as typical templates define them: shared pieces, fields by name, handlers.</summary>
public sealed class WindowTemplateTests : Headless
{
    readonly string _folder = Directory.CreateTempSubdirectory("content").FullName;

    public WindowTemplateTests()
    {
        App.Start(new() { Headless = true, Width = 1920, Height = 1080, ContentFolder = _folder, Assemblies = [typeof(WindowTemplateTests).Assembly] });
        Assets.Refresh();
        Atlas("Common", "button", "button_down", "button_grey", "white", "frame", "field", "dot", "lock");
        Atlas("Items", "slot");
        Write("templates/Shared/Button.xml", """
            <template>
             <object name="Button">
              <Sprite atlas="Common" picture="button" form="Sliced" width="200" height="64" depth="2"/> <Box/>
              <Button target="." normal="button" pressed="button_down" disabled="button_grey" pressScale="0.95"/>
              <object name="caption"> <Label size="26" color="#fff0c0" outline="#402000ff" depth="3"/> </object>
             </object>
            </template>
            """);
        Write("templates/AskName.xml", """
            <template>
             <object name="AskName" layer="5">
              <Panel/>
              <AskName bind="names" maxLetters="7"/>
              <object name="shade"> <Sprite atlas="Common" picture="white" color="#00000099" blackIsGrey="false"
                                            stretchTo="screen" left="0" right="0" top="0" bottom="0"/> <Box/> </object>
              <object name="frame"> <Sprite atlas="Common" picture="frame" form="Sliced" width="620" height="340" depth="1"/> <Box/> </object>
              <object name="title" pos="0,120"> <Label text="Name your pet" size="32" color="#ffe08a" depth="2"/> </object>
              <object name="entry" pos="0,30">
               <Sprite atlas="Common" picture="field" form="Sliced" width="420" height="56" depth="2"/> <Box/>
               <TextField label="text" hint="up to 7 letters" limit="7" submitted="AskName.OnOk"/>
               <object name="text" pos="-195,0"> <Label pivot="3" fit="Cut" width="390" height="28" depth="3"/> </object>
              </object>
              <object name="note" pos="0,-30" active="false"> <Label text="This name is taken." color="#ff5040" depth="2"/> </object>
              <include of="Shared/Button" name="cancel" pos="-130,-110">
               <Button clicked="AskName.OnCancel"/> <object name="caption"> <Label text="Cancel"/> </object> </include>
              <include of="Shared/Button" name="ok" pos="130,-110">
               <Button clicked="AskName.OnOk"/> <object name="caption"> <Label text="OK"/> </object> </include>
             </object>
            </template>
            """);
        Write("templates/Shared/ItemCell.xml", """
            <template>
             <object name="ItemCell">
              <Sprite atlas="Items" picture="slot" width="96" height="96"/> <Box/>
              <Button target="" clicked="ItemCell.OnClick"/>
              <ItemCell icon="icon" quality="quality" count="count" marks="new;locked" colors="#ffffff;#09e127;#0f89e8"/>
              <object name="icon"> <Sprite atlas="Items" width="80" height="80" depth="1"/> </object>
              <object name="quality"> <Sprite atlas="Items" width="96" height="96" depth="2"/> <FramePlayer interval="0.1"/> </object>
              <object name="count" pos="42,-42"> <Label size="20" pivot="8" outline="#000000ff" depth="3"/> </object>
              <object name="new" pos="38,38" active="false"> <Sprite atlas="Common" picture="dot" width="20" height="20" depth="4"/> </object>
              <object name="locked" active="false"> <Sprite atlas="Common" picture="lock" width="40" height="40" depth="4"/> </object>
             </object>
            </template>
            """);
        Write("templates/Bag.xml", """
            <template>
             <object name="scroll" pos="0,-20">
              <Panel depth="1" clip="Cut" clipRect="0,0,520,400"/> <ScrollView/>
              <object name="cells" pos="-208,148"> <Grid cellWidth="104" cellHeight="104" limit="5"/>
               <include of="Shared/ItemCell" name="cell"/> </object>
             </object>
            </template>
            """);
        var root = new SceneObject("UI Root");
        root.Add<UiRoot>();
        var camera = new SceneObject("Camera", root).Add<Camera>();
        camera.Orthographic = true;
        camera.Size = 1;
        camera.Near = -10;
        camera.Far = 10;
        App.Step();
    }

    void Atlas(string name, params string[] pictures)
    {
        Write($"atlases/{name}.xml",
            $"<atlas>{string.Concat(pictures.Select(static picture => $"<picture name='{picture}' rect='0,0,8,8' border='2,2,2,2'/>"))}</atlas>");
        File.WriteAllBytes(Path.Combine(_folder, "atlases", name + ".png"), new Texture(8, 8).ToPng());
    }

    void Write(string name, string text)
    {
        string file = Path.Combine(_folder, name);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
    }

    static SceneObject Show(string template)
    {
        var shown = Assets.Load<Template>(template)!.Clone(SceneObject.Find("UI Root/Camera"));
        App.Step();
        return shown;
    }

    static void Click(SceneObject dialog, string button)
    {
        Assert.True(Fake.Click(dialog.Child(button)!));
        App.Step();
        App.Step();
    }

    [Fact]
    public void A_dialog_asks_until_the_name_is_free()
    {
        AskName.Taken = "Momo";
        var dialog = Show("AskName");
        Assert.Equal("OK", dialog.Child("ok/caption")!.Get<Label>()!.Text);
        var entry = dialog.Child("entry")!.Get<TextField>()!;
        entry.Value = "Momo";
        Click(dialog, "ok");
        Assert.True(App.RunUntil(() => dialog.Child("note")!.Active, 5));
        entry.Value = "Bao";
        Click(dialog, "ok");
        Assert.True(App.RunUntil(() => !dialog.Active, 5));
        dialog.Active = true;
        Assert.Equal("", entry.Value);
        Click(dialog, "cancel");
        Assert.False(dialog.Active);
    }

    [Fact]
    public void A_cell_in_a_list_is_cloned_with_its_own_parts()
    {
        var list = Show("Bag").Child("cells")!;
        var first = list.Child("cell")!.Get<ItemCell>()!;
        var second = first.Owner.Clone(list).Get<ItemCell>()!;
        list.Get<Grid>()!.Layout();
        App.Step();
        Assert.Equal(new Vector3(104, 0, 0), second.Owner.Position - first.Owner.Position);
        Assert.Equal((2, 3), (second.marks.Length, second.colors.Length));
        Assert.Same(second.Owner.Child("icon"), second.icon.Owner);
        Assert.Same(second.Owner.Child("new"), second.marks[0]);
        Assert.True(Fake.Click(second.Owner));
        App.Step();
        App.Step();
        Assert.Equal((0, 1), (first.Clicks, second.Clicks));
    }
}
