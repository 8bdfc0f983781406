namespace Willowgate.Gallery;

/// <summary>Dialog, tips and the wait overlays.</summary>
static class DialogScenes
{
    /// <summary>The six usual combinations of `HintType`. The game has one dialog: here its template is cloned six times, and each clone stops
    /// listening before the next question.</summary>
    [Scene("dialogs", Seconds = 0.8f)]
    static void Dialogs(SceneObject stage)
    {
        (int Type, string Text)[] questions =
        [
            (36, "背包已满，请先整理背包"), (38, "银两不足，是否前往兑换"), (40, "元宝不足，是否前往充值"),
            (42, "[F5E37E]青衫客[-]召唤你前往[1D6457]青柳镇[-]，是否前往？"), (360, "你被[B8482C]灰狼[-]击败了。"), (1056, "发现新的资源，需要重新启动游戏。"),
        ];
        for (int i = 0; i < questions.Length; i++)
        {
            UIEventManager.instance.RemoveAll();
            var dialog = Assets.Load<Template>("UI/UICommonHint")!.Clone(stage);
            (dialog.Position, dialog.Scale) = (new(i % 3 * 620 - 620, 250 - i / 3 * 500, 0), new(0.9f));
            dialog.Child("shade")!.Active = false;
            new Hint((HintType)questions[i].Type, questions[i].Text, new(i == 4 ? "回城复活" : "取消", null, UICommonHintSprite.Color_Yellow),
                new("确定", null), new(i == 4 ? "原地复活" : "确定", null, UICommonHintSprite.Color_Green))
            {
                TipsEnd = i == 3 ? Clock.Time + 60 : 0,
                RightEnd = i == 4 ? Clock.Time + 3 : 0,
            }.Show();
        }
    }

    [Scene("dialog question", Seconds = 0.5f)]
    static void Question(SceneObject stage)
    {
        UIManager.instance.OpenUI<UICommonHint>();
        stage.Add<Teller>().After(0.1f, static () => new Hint((HintType)40, "确定要返回登录界面吗？",
            new("取消", null, UICommonHintSprite.Color_Yellow), new("确定", null), new("确定", null, UICommonHintSprite.Color_Green)).Show());
    }

    [Scene("tips", Seconds = 0.75f)]
    static void Tips(SceneObject stage)
    {
        UIManager.instance.OpenUI<UIMessageNew>();
        UIManager.instance.OpenUI<UIMessage>();
        var teller = stage.Add<Teller>();
        teller.After(0.05f, () => Raise("请选择目标", "[71F336]获得：[-]百炼钢刀 x1", "[f9e617]5增加12"));
        teller.After(0.35f, () => Raise("请选择目标", "离开安全区，请注意安全"));
        teller.After(0.05f, () => UIMessageNew.AddAttrString("物理攻击 +38", 0));
        teller.After(0.1f, () => UIMessageNew.AddAttrString("生命上限 +120", 1));
    }

    sealed class Teller : Component;

    static void Raise(params string[] texts)
    {
        foreach (string text in texts)
            UIEventManager.instance.OnEvent(UIEventEnum.NewMessage, text);
    }

    [Scene("waiting", Seconds = 0.9f)]
    static void Waiting(SceneObject stage)
    {
        var loading = UIManager.instance.OpenUI<UILoading>();
        loading.After(0.1f, () => loading.SetPer(0.455f, "正在进入青柳镇"));
        UIManager.instance.OpenUI<UIHoldOn>();
    }
}
