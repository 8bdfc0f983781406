namespace Willowgate.Tests.Activities;

/// <summary>Shortcuts for tests of the activity windows.</summary>
public abstract class InHall : InGame
{
    protected const string Hall = "UIRewardActivity", Row = $"{Hall}/m_activity/row";

    protected static ActivityManager Catalogue => ActivityManager.instance;
    protected static int Gold => Helpers.playerData.m_gold;

    protected static RewardActivityDataBase Record(int id) => (RewardActivityDataBase)Catalogue.GetActivity(id)!;

    /// <summary>A letter for each prize by its index: Can, Not or Yet.</summary>
    protected static string States(int id) => string.Concat(Record(id).prize.OrderBy(prize => prize.prizeIndex).Select(prize => $"{prize.prizeState}"[0]));

    protected static int Owned(int item) => ItemManager.instance.GetPackageIDItemNum(item);

    protected static gs2c_variant_data_set Values(int set, params (int Index, long Value)[] values)
    {
        var message = new gs2c_variant_data_set { variant_type = set };
        message.variant_list.AddRange(values.Select(pair => new variant_data { index = pair.Index, value = pair.Value }));
        return message;
    }

    /// <summary>As another server's table may have it. Call it when the tables are loaded.</summary>
    protected static void Change<TRow>(TRow? row, string column, object value) where TRow : class =>
        typeof(TRow).GetProperty(column)!.SetValue(row, value);

    protected void Show(int activity)
    {
        Catalogue.SkipToRewardActivity(Catalogue.GetActivity(activity));
        Wait(0.5, frame: 0.1);
    }

    protected void EnterNewAt(int level)
    {
        Enter(PracticeServer.SampleRole.New);
        Command("task none");
        Command($"level {level}");
    }

    protected void Agree() => Press("UICommonHint/确定");
}
