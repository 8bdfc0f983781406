namespace Willowgate;

/// <summary>Updates an installed game's resources at its start. Every failed step asks the player, and
/// no existing file is lost by it.</summary>
public sealed class HotUpdate : IHotUpdate
{
    static string Cancel => Helpers.Language(70002);
    static string Confirm => Helpers.Language(70001);

    static HotPatchManager Patch => HotPatchManager.instance;

    public string ResourceVersion => AppInfo.ResourceVersion;

    /// <summary>For an installed game: assets listed in the bundle table are loaded from their bundles.</summary>
    public static void Begin()
    {
        Patch.Begin();
        Configure.Read = static file => ReadText($"ConfigFiles/{file}") ?? Configure.ReadBuiltIn(file);
        LuaComponent.ReadModule = static name => ReadText($"LuaLogic/{name}.lua");
        IHotUpdate.Current = new HotUpdate();
    }

    /// <summary>Texts are read once, so their bundle need not stay open for them.</summary>
    static byte[]? ReadText(string path)
    {
        path = Define.AssetRootPath + path;
        if (AssetBundleManager.instance.FindResourceItem(Crc32.GetCrc32(path)) is null)
            return null;
        byte[]? bytes = ResourceManager.instance.LoadResource<TextFile>(path)?.Bytes;
        ResourceManager.instance.ReleaseResource(path, destroyObj: true);
        return bytes;
    }

    public async Task Run()
    {
        // Preloaded, so that there is no blank frame between the two screens.
        await Assets.LoadAsync<Template>("UI/UIHotFix");
        UIManager.instance.OpenUI<UIHotFix>();
        UISplash.Hide();
        try
        {
            do
                if (Define.NeedHotFix)
                    await Update();
                else
                    await Patch.ReadVersion();
            while (!AssetBundleManager.instance.LoadAssetBundleConfig() && await AskToRetry());
        }
        finally
        {
            UISplash.Show();
            UIManager.instance.DelUI<UIHotFix>();
        }
    }

    public async Task<bool> Prepare()
    {
        await WindowPictures.Keep();
        TextureManager.instance.LoadAtlas();
        await ResourceSystem.Init();
        return true;
    }

    public Task<bool> HasUpdate() => Patch.CheckResUpdate();

    public void DownLoadPic(string name, Image picture) => Patch.DownLoadPic(name, picture);

    static async Task Update()
    {
        bool agreed = false, isUpdate = false;
        do
        {
            // Each attempt takes the version that is offered by then.
            while (!await Patch.ReadVersion() || !await Patch.ReadOSSMd5())
                await AskToRetry();
            if (!Patch.NeedsDownload)
                break;
            isUpdate |= Patch.HasUpdate;
            if (isUpdate && !agreed && !await IStage.Current.Ask("有最新版本资源需要热更，是否热更？", Cancel, Confirm))
                await Leave();
            agreed = isUpdate;
            Patch.DropUnlisted();
        }
        while (!await Patch.StartUnpackFile() && await AskToRetry());
        if (!agreed)
            return;
        AppInfo.ResourceVersion = Patch.curVersion;
        Prefs.Save();
    }

    /// <summary>Returns only when the player wants to retry.</summary>
    static async Task<bool> AskToRetry()
    {
        string question = Fetch.HasDiskFailed ? "资源无法保存，请检查磁盘空间和游戏数据目录的写入权限。是否重试？" : "网速过慢当前资源加载中断，是否继续？";
        Fetch.HasDiskFailed = false;
        if (!IsConnect.CanReach(Define.AssetBundleUrl))
        {
            await IStage.Current.Ask("网络链接失败，请检查网络链接是否正常？", Confirm, Cancel);
            await Leave();
        }
        if (!await IStage.Current.Ask(question, Cancel, Confirm))
            await Leave();
        return true;
    }

    /// <summary>Quits the game and never returns.</summary>
    static Task Leave()
    {
        IPlatformServices.Current.Quit();
        return new TaskCompletionSource().Task;
    }
}
