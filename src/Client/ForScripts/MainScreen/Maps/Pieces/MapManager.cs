namespace Willowgate;

/// <summary>Puts pictures on the ground of a map that is made of pieces, each named after its picture:
/// from the cache, else downloaded.</summary>
public sealed class MapManager : Component
{
    const string Placeholder = "masaike", sole_map = "map2D_16";

    /// <summary>Scenes that share the pictures of `sole_map`.</summary>
    static readonly string[] repeat_the_map = ["map2D_16", "map2D_47", "map2D_48", "map2D_49"];

    /// <summary>By scene and piece.</summary>
    readonly Dictionary<(string Scene, string Name), Texture> cur_saveMapDic_dic = [];
    readonly HashSet<MeshRenderer> _loading = [];

    public static MapManager? Instance { get; private set; }

    /// <summary>Where the pictures lie; empty means on the server of the map data.</summary>
    public string httpUrl = "";

    /// <summary>The pieces that were asked for last, in the order of their loading.</summary>
    [Own] public List<MeshRenderer> cur_mesh_list { get; private set; } = [];

    static string SceneKey => repeat_the_map.Contains(Scenes.Current) ? sole_map : Scenes.Current;

    protected override void OnCreated() => Instance = this;

    /// <summary>Loads the pieces that still show the placeholder, those nearest to the hero first.</summary>
    public void OnInit(IEnumerable<MeshRenderer> pieces)
    {
        var hero = MainCharacter.instance?.Owner.WorldPosition ?? default;
        cur_mesh_list = [.. pieces.Where(IsBare).OrderBy(piece => Vector3.Distance(piece.Owner.WorldPosition, hero))];
        foreach (var piece in cur_mesh_list)
            if (_loading.Add(piece))
                Load(piece, SceneKey);
    }

    /// <summary>Gives the pieces below the root the pictures that are loaded already.</summary>
    public void OnShowMapInit(SceneObject root)
    {
        for (int i = 0; i < root.ChildCount; i++)
            if (root.Child(i).Get<MeshRenderer>() is { } piece
                && cur_saveMapDic_dic.TryGetValue((SceneKey, piece.Owner.Name), out var picture))
                piece.Shared = [new(MaterialKind.Plain) { Texture = picture }];
    }

    static bool IsBare(MeshRenderer piece) => piece.Shared is [] or [{ Texture: null or { Name: Placeholder } }, ..];

    async void Load(MeshRenderer piece, string scene)
    {
        string name = piece.Owner.Name, image = name + ".png";
        if (Files.Inside(Files.Data, $"{scene}/{image}") is { } file && Files.Exists(file)
            && await Files.ReadAsync(file) is { } bytes && Texture.FromBytes(bytes) is { } cached)
            Apply(cached);
        else
            MapDownLoadManager.instance.LoadSprite($"{(httpUrl.Length > 0 ? httpUrl : Define.MapDataUrl + "img/test/")}{scene}/{image}",
                scene, image,
                (picture, _, _, _) => Apply(picture), () => _loading.Remove(piece));

        void Apply(Texture picture)
        {
            cur_saveMapDic_dic.TryAdd((scene, name), picture);
            _loading.Remove(piece);
            piece.Live()?.Shared = [new(MaterialKind.Plain) { Texture = picture }];
        }
    }
}

/// <summary>Lays tiles over the cells: blue ones where row and column are both odd, else red ones.</summary>
public sealed class MapGridOverlay : Component
{
    public int mapw, maph;
    public string map_grid_red = "map_one", map_grid_blue = "map_two";

    public void OnInit()
    {
        Owner.Position = new(21.13f, -0.01f, 12.77f);
        for (int i = 0; i < mapw; i++)
            for (int j = 0; j < maph; j++)
                if (Assets.Load<Template>("Maps/" + (i % 2 == 1 && j % 2 == 1 ? map_grid_blue : map_grid_red))?.Clone(Owner) is { } cell)
                    (cell.Name, cell.Position) = ($"grid{i}-{j}", new(Define.MapGridX * i, Define.MapGridZ * j, 0));
    }
}
