namespace Willowgate;

/// Brings an installed game to the newest resources at its start. Every step that fails becomes a question, and nothing
/// that was there is lost by it.
public sealed class HotUpdate : IHotUpdate
{
    static string Cancel => Helpers.Language(70002);
    static string Confirm => Helpers.Language(70001);

    static HotPatchManager Patch => HotPatchManager.instance;

    public string ResourceVersion => AppInfo.ResourceVersion;

    /// From here on fetched resources come first.
    public static void Begin()
    {
        Patch.OpenFetched();
        Configure.Read = static file => Patch.ReadFetched("configfiles", $"ConfigFiles/{file}") ?? Configure.ReadBuiltIn(file);
        LuaComponent.ReadModule = static name => Assets.Load<TextFile>($"luas/{name}.lua")?.Bytes;
        IHotUpdate.Current = new HotUpdate();
    }

    public async Task Run()
    {
        UIManager.instance.OpenUI<UIHotFix>();
        while (!await Patch.ReadVersion() && Define.NeedHotFix)
            await AskToGoOn();
        if (Define.NeedHotFix)
            await Update();
        UIManager.instance.DelUI<UIHotFix>();
    }

    public async Task<bool> Prepare()
    {
        while (!Patch.LoadAssetBundleConfig())
            await AskToGoOn();
        return true;
    }

    public Task<bool> HasNews() => Patch.CheckResUpdate();

    static async Task Update()
    {
        bool agreed = false;
        do
        {
            while (!await Patch.ReadOSSMd5())
                await AskToGoOn();
            if (!Patch.NeedsDownload)
                break;
            if (!agreed && !await IStage.Current.Ask("有最新版本资源需要热更，是否热更？", Cancel, Confirm))
                await Leave();
            agreed = true;
            Patch.DropUnlisted();
        }
        while (!await Patch.StartUnpackFile() && await AskToGoOn());
        AppInfo.ResourceVersion = Patch.curVersion;
        Prefs.Save();
    }

    /// Comes back only when the player wants to try again.
    static async Task<bool> AskToGoOn()
    {
        if (Device.Network == Network.None)
        {
            await IStage.Current.Ask("网络链接失败，请检查网络链接是否正常？", Confirm, Cancel);
            await Leave();
        }
        if (!await IStage.Current.Ask("网速过慢当前资源加载中断，是否继续？", Cancel, Confirm))
            await Leave();
        return true;
    }

    /// Nothing more happens until the game has ended.
    static Task Leave()
    {
        IPlatformServices.Current.Quit();
        return new TaskCompletionSource().Task;
    }
}
