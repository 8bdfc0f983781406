using System.Reflection;
using System.Runtime.CompilerServices;
using System.Text.RegularExpressions;

namespace Willowgate.Tests.Apps;

public sealed class ScriptTests : ClientTest
{
    readonly Dictionary<string, string> _modules = new() { ["Main"] = "GameInit = { Init = function() end, Dispose = function() end }" };

    public ScriptTests()
    {
        Define.ModeType = "Dev";
        LuaComponent.ReadModule = name => _modules.TryGetValue(name, out string? text) ? System.Text.Encoding.UTF8.GetBytes(text) : null;
    }

    List<string> Printed => [.. Lines.Select(line => line[(line.IndexOf(' ') + 1)..])];

    static LuaComponent Scripts => LuaComponent.instance;

    [Theory]
    [InlineData("io.open('/etc/passwd')", "'io'")]
    [InlineData("dofile(FILE)", "'dofile'")]
    [InlineData("loadfile(FILE)()", "'loadfile'")]
    [InlineData("require('../../../etc/passwd')", "no script module")]
    [InlineData("os.execute('true')", "'execute'")]
    [InlineData("os.getenv('HOME')", "'getenv'")]
    [InlineData("debug.sethook()", "'debug'")]
    [InlineData("load('\\27Lua')", "takes text")]
    [InlineData("string.dump(print)", "'dump'")]
    [InlineData("game.Prefs.Text('accList')", "no class Prefs")]
    [InlineData("game.File.Delete('x')", "no class File")]
    [InlineData("game.LocallySaveFile.instance.Password = ''", "no class LocallySaveFile")]
    [InlineData("game.PathCreater.GetDirs('.')", "no class PathCreater")]
    [InlineData("game.c2ls_register_test().safe_password = 'x'", "has no safe_password")]
    [InlineData("local m = game.c2gs_chat() m:GetType()", "has no GetType")]
    [InlineData("game.GuideTotem.Instance.Owner:Add('GameStart')", "has no Add")]
    [InlineData("getmetatable(game.c2gs_chat()).__index = nil", "index a boolean")]
    [InlineData("while true do end", "too much time")]
    [InlineData("while true do pcall(function() while true do end end) end", "too much time")]
    [InlineData("local c = coroutine.wrap(function() while true do end end) while true do pcall(c) end", "too much time")]
    [InlineData("local function f() return coroutine.wrap(f)() end f()", "Coroutines|stack overflow")]
    [InlineData("local function f() return 1 + f() end f()", "stack overflow")]
    [InlineData("local t = setmetatable({}, { __tostring = function(t) return tostring(t) end }) tostring(t)", "stack overflow")]
    [InlineData("string.rep('x', 2^30)", "at most")]
    [InlineData("string.find(('a'):rep(30), ('a*'):rep(30) .. 'b')", "too much time")]
    [InlineData("for _ in ('a'):rep(30):gmatch(('a-'):rep(30) .. 'b') do end", "too much time")]
    [InlineData("while true do pcall(string.gsub, ('a'):rep(30), ('a?'):rep(30) .. ('a'):rep(30), '') end", "too much time")]
    [InlineData("('x'):rep(2^22):gsub('x', ('y'):rep(2^22))", "at most")]
    [InlineData("local s, t = ('x'):rep(2^20), {} for i = 1, 2000 do t[i] = s end table.concat(t)", "at most")]
    [InlineData("local s = ('x'):rep(2^22) string.format('%s%s%s', s, s, s)", "at most")]
    [InlineData("load(('goto x '):rep(100000) .. '::x::')", "at most")]
    [InlineData("os.date(('%c'):rep(1000):rep(1000))", "at most")]
    [InlineData("local function f() return xpcall(f, f) end f()", "too much|stack overflow")]
    [InlineData("local s = 'x' while true do s = s .. s end", "too much")]
    [InlineData("patch.set('Helpers', 'GetSex', function(sex) return game.Helpers.GetSex(sex) end) game.Helpers.GetSex(1)", "without end|stack overflow")]
    public void A_hostile_script_ends_in_an_error(string script, string told)
    {
        Scripts.Restart();
        string file = Path.Combine(Files.Data, "valid.lua");
        File.WriteAllText(file, "print('the file ran')");
        Scripts.DoString($"FILE = [[{file}]]");
        var before = ThreadClock.Used;
        var error = Assert.Throws<ScriptException>(() => Scripts.DoString(script));

        Assert.InRange((ThreadClock.Used - before).TotalSeconds, 0, 1.5);
        Assert.Matches(told, error.Message);
        Assert.DoesNotContain("the file ran", Printed);
        Scripts.DoString("print(1 + 1)");
        Assert.Equal("2", Printed[^1]);
    }

    [Fact]
    public void Time_in_which_the_thread_does_not_run_is_not_held_against_a_script()
    {
        Scripts.Restart();
        Scripts.DoString("function work(stall) for round = 1, 3 do stall() for step = 1, 100 do end end return 7 end");
        Assert.Equal(7, Scripts.Global!.Get<Func<Action, int>>("work")!(() => Thread.Sleep(550)));
    }

    [Theory]
    [InlineData("sheet:QueryOne_Sync('type', 3, 'level', 10):Get('id')", "b")]
    [InlineData("#sheet:Query_Sync('type', 3)", "2")]
    [InlineData("sheet:AddIndex('by', 'type', 'level') or sheet:QueryOneByIndex('by', 3, 1):Get('id')", "a")]
    [InlineData("sheet:QueryOne_Sync('id', 'b'):GetIntArray('level', ';')[1]", "10")]
    [InlineData("game.Text.Merge('-', { 1, 'x' })", "1-x")]
    [InlineData("game.Han2Pinyin2.Convert('深圳')", "ShenZhen")]
    [InlineData("game.OffsetCoord(3, 2):ToCube(0):ToString()", "1:-4:3")]
    [InlineData("game.ControlKey.RemoteSensingFixedValue(0, 5).Y > 9", "true")]
    [InlineData("game.Vector3(3, 0, 4):Length()", "5")]
    [InlineData("game.ActionList.instance:Add(print, 'later')", "later")]
    [InlineData("type(game.AudioTotem.Instance.PlayMusic)", "function")]
    [InlineData("game.StringUtil.TrueLength('a云')", "3")]
    [InlineData("game.TimeUtility.TimeToUnits(3725).minutes", "2")]
    [InlineData("game.SessionTotem.LocalSet('level', 5) or game.SessionTotem.LocalGet('level')", "5")]
    [InlineData("game.GuideTotem.Instance.Owner.Name", "$totem$")]
    [InlineData("game.MutiTask.Execute(function() print('later') end)", "later")]
    [InlineData("game.DataHelper.Set(thing, 'level', 5) or game.DataHelper.Get(thing, 'level')", "5")]
    [InlineData("game.DataHelper.Set(thing, 'own', { 5 }) or game.DataHelper.Get(thing, 'own')[1]", "5")]
    [InlineData("game.DataHelper.Set(thing, 'own', print) or game.DataHelper.Get(thing, 'own') == print", "true")]
    [InlineData("thing == nil or thing == 5", "false")]
    [InlineData("(function() local bus, heard = game.UISSBE.instance bus:AddEvent(4, function() heard = 1 end) bus:OnEvent(4) return heard end)()", "1")]
    [InlineData("(function() local sum game.UIEventManager.AddEvent(78, function(a, b, c, d) sum = a + b + c + d end, 4) "
        + "game.UIEventManager.OnEvent(78, 1, 2, 3, 4) return sum end)()", "10")]
    [InlineData("game.ItemDefManager.GetDataByID(20021).m_name", "回春丹")]
    [InlineData("game.ItemManager.instance:GetMoneyNameByType(1)", "金币")]
    [InlineData("game.ItemDefManager.GetDataByID(0) or #game.SpriteDefManager.data.Values > 0", "true")]
    [InlineData("#game.SynthesisDefManager.GetItemsbyType(1) > 0", "true")]
    [InlineData("#game.ItemDefManager.data.Keys == game.ItemDefManager.data.Count", "true")]
    [InlineData("game.SceneObjectExtension.GetComponentSafe(thing, 'Label').Enabled", "true")]
    [InlineData("game.SceneObjectExtension.GetComponentSafe(thing, 'GameStart')", "nil")]
    [InlineData("game.SceneObjectExtension.GetDataExt(thing).ID", "0")]
    [InlineData("game.SceneObjectExtension.HasComponent(thing, 'Label') or game.SceneObjectExtension.RemoveComponent(thing, 'Label')", "false")]
    [InlineData("game.Helpers.instance.SeeType", "0")]
    [InlineData("game.MainCharacter.instance", "nil")]
    [InlineData("type(game.NetworkHelper.Login)", "function")]
    [InlineData("game.SystemTimeSpan(90, 0):GetTimeString()", "占领时间:1分30秒")]
    [InlineData("(function() local bus, heard = game.GEM.instance bus:AddEvent(2, function() heard = 1 end) bus:OnEvent(2) return heard end)()", "1")]
    [InlineData("(function() local bus, heard = game.GameEntry.Event.CommonEvent bus:AddEventListener(4, function(v) heard = v end) "
        + "bus:Dispatch(4, 5) return heard end)()", "5")]
    [InlineData("game.ItemSearching.instance:AddNode('长刀', 7) or game.ItemSearching.instance:SearchItem('刀')[1]", "7")]
    [InlineData("game.EventPumpHelper.AddEventListen(thing, 'told', print) or game.EventPumpHelper.DispatchEvent(thing, 'told', 'news')", "news")]
    public void Scripts_reach_the_tools(string call, string printed)
    {
        Scripts.Restart();
        Scripts.DoString("function keep(it) thing = it end");
        Scripts.Global!.Get<Action<SceneObject>>("keep")!(new("thing"));
        Scripts.DoString($@"sheet = game.CsvSheet.LoadString('id,type,level\r\na,3,1\r\nb,3,10\r\nc,4,10\r\n', 'id') print({call})");
        App.Step();
        Assert.Equal(printed, Printed[^1]);
    }

    [Fact]
    public void No_class_of_the_features_shows_its_secrets_to_scripts()
    {
        var open = from type in typeof(Game).Assembly.GetTypes()
                   where type.IsDefined(typeof(ScriptedAttribute), inherit: false)
                   from member in type.GetMembers()
                   where Regex.IsMatch(member.Name, "(?i)password$|token$|sign$|usekey")
                   let kind = (member as PropertyInfo)?.PropertyType ?? (member as FieldInfo)?.FieldType
                   where kind == typeof(string) || kind?.IsPrimitive == true
                   where !member.IsDefined(typeof(NoScriptAttribute))
                   select $"{type.Name}.{member.Name}";
        Assert.Empty(open);
    }

    /// <summary>A script that is handed an object may join its text to another, or print it.</summary>
    [Fact]
    public void No_record_writes_what_is_hidden_from_scripts()
    {
        var open = from type in typeof(Game).Assembly.GetTypes()
                   where type.GetMethod(nameof(ToString), [])?.IsDefined(typeof(CompilerGeneratedAttribute)) == true
                   where type.GetMembers().Any(static member => member.IsDefined(typeof(NoScriptAttribute)))
                   select type.Name;
        Assert.Empty(open);
    }

    [Theory]
    [InlineData("field.Value")]
    [InlineData("field.Changed")]
    [InlineData("field.Label.Text")]
    [InlineData("safe(line.Owner:Clone(), 'TextField').Value")]
    [InlineData("safe(line.Owner:Child('text'):Clone(), 'Label').Text")]
    [InlineData("game.SceneObjectExtension.RemoveComponent(line.Owner, 'TextField') and safe(line.Owner:Child('text'), 'Label').Text")]
    [InlineData("(function() field.Masked = false end)()")]
    [InlineData("line:GetInfo()")]
    public void A_typed_password_is_hidden_from_scripts(string call)
    {
        Scripts.Restart();
        var field = new SceneObject("password").Add<TextField>();
        field.Label = new SceneObject("text", field.Owner).Add<Label>();
        field.Masked = true;
        // The player presses the eye button.
        field.Masked = false;
        Scripts.DoString($"safe = game.SceneObjectExtension.GetComponentSafe function read(field, line) return {call} end");
        var line = field.Owner.Add<RegisterInputControl>();
        var error = Assert.Throws<ScriptException>(() => Scripts.Global!.Get<Action<TextField, RegisterInputControl>>("read")!(field, line));
        Assert.Contains("for scripts", error.Message, StringComparison.Ordinal);
    }

    [Theory]
    [InlineData("('k=v, x=y'):gsub('(%w+)=(%w+)', '%2=%1')", "v=k, y=x 2")]
    [InlineData("('名字=云'):match('(.-)=(.*)')", "名字 云")]
    [InlineData("('THE (quick) fox'):find('%((%a+)%)')", "5 11 quick")]
    [InlineData("('a.b'):find('.', 2, true)", "2 2")]
    [InlineData("('f(a(b)c)d'):match('()%b()')", "2")]
    [InlineData("('THE (quick) fox'):gsub('%f[%a]%a+', string.lower)", "the (quick) fox 3")]
    [InlineData("('aXb'):gsub('[^%l]', { X = '-' })", "a-b 1")]
    [InlineData("('abc'):gsub('', '-')", "-a-b-c- 4")]
    [InlineData("('  x y '):match('^%s*(.-)%s*$')", "x y")]
    [InlineData("('say \"it\"'):match('([\"\\'])(.-)%1')", "\" it")]
    [InlineData("('x'):match('y')", "nil")]
    [InlineData("(function() local t = {} for k, v in ('a=1,b=2'):gmatch('(%a)=(%d)') do t[#t + 1] = v .. k end return table.concat(t, ' ') end)()", "1a 2b")]
    [InlineData("coroutine.wrap(function() return (('abc'):gsub('b', function(letter) return letter:upper() end)) end)()", "aBc")]
    [InlineData("(function() local next = coroutine.wrap(function() pcall(function() coroutine.yield('a') end) return 'b' end) "
        + "return next() .. next() end)()", "ab")]
    [InlineData("('ab'):rep(3, ','), ('x'):rep(0), ('').rep('', 2^40)", "ab,ab,ab  ")]
    public void Scripts_match_string_patterns(string call, string found)
    {
        Scripts.Restart();
        Scripts.DoString($"print({call})");
        Assert.Equal(found, Printed[^1].Replace('\t', ' '));
    }

    [Fact]
    public void The_game_calls_functions_of_scripts_by_their_path()
    {
        _modules["Main"] = "GameInit = { Init = print, Dispose = print } Shop = { Price = {} } function Shop.Price.Of(item, count) return #item * count end";
        _modules["Own"] = "Of = Shop.Price.Of here = 5";
        Scripts.Restart();
        var own = Scripts.NewTable();
        Scripts.DoFile("UI/Own", own);

        Assert.Equal(6, Scripts.Global!.Get<Func<string, int, int>>("Shop.Price.Of")!("木剑", 3));
        Assert.Equal(5, own.Get<int>("here"));
        Assert.NotNull(own.Get<Func<string, int, int>>("Shop.Price.Of"));
        Assert.Equal(0, Scripts.Global.Get<int>("here"));
        Assert.Null(Scripts.Global.Get<Action>("Shop.Price.To"));
    }

    [Fact]
    public void A_patch_replaces_a_method_until_the_scripts_end()
    {
        _modules["Main"] = """
            GameInit = {}
            function GameInit.Init()
              patch.set("Helpers", "GetSex", function(sex) return "sex " .. sex end)
              patch.set("Helpers", "Language(int)", function(id) return "第" .. id .. "条" end)
              patch.set("Helpers", "get_CannotShowPetMap", function(self) return self.IsChangeWeapon end)
            end
            function GameInit.Dispose() print("over") end
            """;
        Scripts.Restart();
        Assert.Equal("sex 1", Helpers.GetSex(1));
        Assert.Equal("第5条", Helpers.Language(5));
        Helpers.instance.IsChangeWeapon = true;
        Assert.True(Helpers.instance.CannotShowPetMap);
        string elsewhere = "";
        var thread = new Thread(() => elsewhere = Helpers.GetSex(1));
        thread.Start();
        thread.Join();
        Assert.Equal("toux_003", elsewhere);

        _modules["Main"] = "GameInit = {}";
        Scripts.Restart();
        Assert.Equal("toux_003", Helpers.GetSex(1));
        Assert.Contains("over", Printed);
        Helpers.instance.Destroy();
    }

    [Theory]
    [InlineData("true", 9)]
    [InlineData("false", 0)]
    public void A_script_may_add_to_the_identity(string isEnabled, int added)
    {
        _modules["LoginHandler"] = $"IsEnable = {isEnabled}\nfunction OnWhoAmIHandler(who, to) to:WriteInt(who.mServerID) to:WriteUTF8String('abc') end";
        Scripts.Restart();
        int length = new WhoAmIMessage(0, 0, 1, 1).ToArray().Length;
        LoginHandler.Init();
        int with = new WhoAmIMessage(0, 0, 1, 1).ToArray().Length;
        LoginHandler.Uninit();
        Assert.Equal((added, length), (with - length, new WhoAmIMessage(0, 0, 1, 1).ToArray().Length));
    }

    [Theory]
    [InlineData("'Helpers', 'GetSax'", "GetSex(int)")]
    [InlineData("'Helpers', 'Language'", "Language(String[])")]
    [InlineData("'Halpers', 'GetSex'", "Halpers")]
    public void The_error_for_a_wrong_name_lists_the_valid_ones(string name, string told)
    {
        Scripts.Restart();
        var error = Assert.Throws<ScriptException>(() => Scripts.DoString($"patch.set({name}, print)"));
        Assert.Contains(told, error.Message, StringComparison.Ordinal);
    }

    /// <summary>A script of an update must neither get the password nor decide where it goes.</summary>
    [Theory]
    [InlineData("patch.set('AccountRules', 'Digest', print)")]
    [InlineData("patch.set('AccountRules', 'IsLongEnough', print)")]
    [InlineData("patch.set('AccountRules', 'IsLeague', print)")]
    [InlineData("patch.set('RegisterInputControl', 'SetInfo', print)")]
    [InlineData("patch.set('LoginData', 'set_password', print)")]
    [InlineData("patch.set('LoginFlow', 'GuestPassword', function() return 'known1' end)")]
    [InlineData("game.WinMain.IsOpenSWG = false")]
    [InlineData("game.Define.LoginGateCenterUrl = 'https://example.com/'")]
    [InlineData("game.Define.serverConfigUrlList = { 'https://example.com/' }")]
    [InlineData("game.NetworkHelper.ConnectGateway('example.com', 80)")]
    [InlineData("game.LoginTarget('known', 'guess')")]
    [InlineData("patch.set('LoginFlow', 'To', function(_, target) equal, last = target == last, target end)")]
    [InlineData("patch.set('NetworkHelper', 'GetGameGatewayNodeAsync', print)")]
    [InlineData("game.GatewayClient.AddEventListener(10008, print)")]
    [InlineData("game.GatewayClient.AddEventListener(25012, print)")]
    public void Scripts_cannot_get_at_the_login(string code)
    {
        Scripts.Restart();
        Assert.Throws<ScriptException>(() => Scripts.DoString(code));
        Scripts.DoString("game.Define.MapDataUrl = 'https://example.com/maps/' print(game.Define.LoginGateCenterUrl)");
        Assert.Equal("https://example.com/maps/", Define.MapDataUrl);
    }

    [Fact]
    public void A_script_reads_no_file_outside_the_games_folders()
    {
        string file = Path.GetTempFileName();
        File.WriteAllText(file, "<maps><map mapID='1' sceneName='found'/></maps>");
        SceneGroupData.instance.Load(file);
        Assert.Equal("", SceneGroupData.instance.GetSceneNameByMapID(1));
        File.Copy(file, Path.Combine(Files.Data, "maps.xml"));
        SceneGroupData.instance.Load(Path.Combine(Files.Data, "maps.xml"));
        Assert.Equal("found", SceneGroupData.instance.GetSceneNameByMapID(1));
        File.Delete(file);
    }

    [Theory]
    [InlineData("return sex.name.first")]
    [InlineData("return game.Helpers.GetSax(sex)")]
    [InlineData("while true do end")]
    public void An_error_in_a_patch_reaches_the_caller_with_module_and_line(string line)
    {
        _modules["Mend"] = $"patch.set('Helpers', 'GetSex', function(sex)\n  {line}\nend)";
        Scripts.Restart();
        Scripts.DoString("require('UI/Mend')");
        var error = Assert.Throws<ScriptException>(() => Helpers.GetSex(1));
        Assert.Contains("Mend:2", error.Message, StringComparison.Ordinal);
        Scripts.Dispose();
    }

    [Fact]
    public void Scripts_receive_events_and_pass_ids_without_losing_precision()
    {
        Scripts.Restart();
        string? tip = null;
        void Show(string text) => tip = text;
        UIEventManager.instance.AddEvent<string>(UIEventEnum.NewMessage, Show);
        Scripts.DoString("""
            function heard(id) last = id end
            game.UIEventManager.AddEvent(77, heard, 1)
            game.UIEventManager.OnEvent(game.UIEventEnum.NewMessage, "好")
            """);
        UIEventManager.instance.ByNumber.OnEvent(77, 9007199254740993L);
        Scripts.DoString("print(last)");
        UIEventManager.instance.RemoveEvent<string>(UIEventEnum.NewMessage, Show);

        Assert.Equal("好", tip);
        Assert.Equal("9007199254740993", Printed[^1]);
    }

    [Fact]
    public void The_script_of_a_window_gets_its_callbacks_and_works_with_its_parts()
    {
        _modules["Main"] = """
            GameInit, ShopView = {}, {}
            function ShopView.OnAwake(window, player) print("awake " .. window.Name .. " " .. player) end
            function ShopView.OnStart(player)
              local self = ShopView.self
              self:GetLuaComs(0).Active = false
              print(player .. " " .. self:GetLuaComs(1).Text)
            end
            function ShopView.OnClose(...) print("close " .. select("#", ...)) end
            function ShopView.OnBeforDestroy() print("over") end
            """;
        Scripts.Restart();
        var window = new SceneObject("pan_Shop(Clone)");
        var sign = new SceneObject("sign", window);
        sign.Add<Label>().Text = "木剑";
        var form = window.Add<LuaForm>();
        (form.PlayerName, form.LuaComs) = ("云", [new() { Path = "sign" }, new() { Path = "sign", Type = LuaComType.UILabel }]);
        App.Step();
        form.Close();
        window.DestroyNow();

        Assert.False(sign.Active);
        Assert.Equal(["awake pan_Shop(Clone) 云", "云 木剑", "close 0", "over"], Printed[^4..]);
    }

    [Fact]
    public void Typed_script_text_runs_only_for_developers()
    {
        Scripts.Restart();
        Define.ModeType = "Release";
        Scripts.DoString("print('typed')");
        Assert.DoesNotContain("typed", Printed);
    }

    [Fact]
    public void Scripts_reach_the_bus_by_its_short_name()
    {
        Scripts.Restart();
        Scripts.DoString("""
            local bus, ex = game.UIEM.instance, game.UIEMEX
            local function heard(number) print("heard " .. number) end
            ex.AddEventAtInt(bus, 78, heard)
            ex.OnEventAtInt(bus, 78, 1)
            ex.OnEventAtInt(nil, 78, 2)
            ex.RemoveEventAtInt(bus, 78, heard)
            ex.OnEventAtInt(bus, 78, 3)
            """);
        Assert.Equal(["heard 1"], Printed.Where(line => line.StartsWith("heard", StringComparison.Ordinal)));
    }

    [Theory]
    [InlineData("game.UIEventManager.AddEvent(78, print, 2) game.UIEventManager.OnEvent(78, 3, 1.5)")]
    [InlineData("game.UIEM.instance:AddEvent(78, print, 2) game.UIEM.instance:OnEvent(78, 3, 1.5)")]
    public void An_event_of_a_script_reaches_handlers_of_any_kind_of_number(string script)
    {
        Scripts.Restart();
        (long Id, float Speed) heard = default;
        UIEventManager.instance.ByNumber.AddEvent<long, float>(78, (id, speed) => heard = (id, speed));
        Scripts.DoString(script);
        Assert.Equal((3, 1.5f), heard);
        Assert.Equal("3\t1.5", Printed[^1]);
    }

    [Fact]
    public void A_script_joins_the_listeners_of_a_field_and_leaves_them()
    {
        Scripts.Restart();
        int heard = 0;
        EventDeleManager.instance.mapTouchPress += _ => heard++;
        Scripts.DoString("""
            events, ex = game.EventDeleManager.instance, game.EventDeleManagerExtension
            function hear(place) print(place.X) end
            ex.AddEvent(events, "mapTouchPress", hear)
            """);
        EventDeleManager.instance.mapTouchPress(new(5, 0));
        Assert.Equal("5", Printed[^1]);
        Scripts.DoString("ex.RemoveEvent(events, 'mapTouchPress', hear)");
        EventDeleManager.instance.mapTouchPress(new(6, 0));
        Assert.Equal(("5", 2), (Printed[^1], heard));
        Assert.Throws<ScriptException>(() => Scripts.DoString("events.mapTouchPress = hear"));
    }

    [Fact]
    public void A_script_hears_the_bytes_of_a_message_that_the_game_does_not_handle()
    {
        Scripts.Restart();
        Scripts.DoString("game.GatewayClient.AddEventListener(12019, function(bytes) print(#bytes) end)");
        GatewayClient.Inst.SocketEvent.Dispatch(12019, [1, 2, 3]);
        Assert.Equal("3", Printed[^1]);
    }

    [Fact]
    public void A_script_receives_an_event_with_any_number_of_values()
    {
        Scripts.Restart();
        Scripts.DoString("function heard(values) print('heard ' .. table.concat(values, ',')) end game.UIEMEX.AddEventAny(game.UIEM.instance, 78, heard)");
        UIEventManager.instance.ByNumber.OnEvent(78, 1, "two", 3);
        Scripts.DoString("game.UIEMEX.RemoveEventAny(game.UIEM.instance, 78, heard)");
        UIEventManager.instance.ByNumber.OnEvent(78, 4);
        Assert.Equal(["heard 1,two,3"], Printed.Where(line => line.StartsWith("heard", StringComparison.Ordinal)));
    }
}
