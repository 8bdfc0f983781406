using System.Globalization;
using System.Text.Json;

namespace Willowgate;

[Window]
public sealed class UIRealNameConfirm : UIPanelBase<RealNamePage, UIDataInfoBase>;

/// <summary>Name and identity number of the player. They go to the service that confirms them or,
/// in the world, to the game server.</summary>
public sealed class RealNamePage : UIPanelControl
{
    const char Separator = ';';

    [Field] TextField nameInput = null!;
    [Field] TextField idCardInput = null!;

    protected override void OnEnabled() => nameInput.Value = idCardInput.Value = "";

    void OnChange() => idCardInput.SetQuietly(idCardInput.Value.ToUpperInvariant());

    async void OnClickConfirm()
    {
        if (nameInput.Value.Contains(Separator))
        {
            ShowTip(false);
            return;
        }
        if (GameStateMachine.instance.In(GameStateEnum.Game_Play))
        {
            NpcOperations.Send(NpcOperation.ConfirmRealName, $"{nameInput.Value}{Separator}{idCardInput.Value}");
            return;
        }
        WaitOverlay.Hold();
        string? reply = await ServiceForm.Post(Define.IDRealNameConfirmUrl, new Dictionary<string, string>
        {
            ["name"] = nameInput.Value,
            ["idcard"] = idCardInput.Value,
            ["account"] = LoginData.instance.UserId.ToString(CultureInfo.InvariantCulture),
        }, realName: true);
        WaitOverlay.Release();
        ShowResult(ReadCode(reply));
    }

    /// <summary>"0" confirmed, "1" not yet, all else is a refusal.</summary>
    void ShowResult(string code)
    {
        Log.Info($"认证反馈 = {code}");
        LoginData.instance._isRealNameConfirm = code == "0";
        if (code == "1")
            UIMessageNew.AddString("正在认证中");
        else
            ShowTip(code == "0");
        if (code == "0")
            CloseUI();
    }

    static void ShowTip(bool isConfirmed) => UIMessageNew.AddString(isConfirmed ? "认证成功" : "认证失败");

    static string ReadCode(string? reply)
    {
        try
        {
            var root = reply is { Length: > 0 } ? JsonDocument.Parse(reply).RootElement : default;
            return root.ValueKind == JsonValueKind.Object && root.TryGetProperty("code", out var code) ? code.ToString() : "";
        }
        catch (JsonException)
        {
            return "";
        }
    }
}
