using Willowgate.PracticeServer;

namespace Willowgate.Tests.Apps;

/// <summary>Payment reports to the distributor's shop, and crash reports.</summary>
public sealed class PlatformTests : WithServer, IPlatformServices
{
    readonly List<string> _paid = [];

    public PlatformTests() : base(new PaymentFeature()) => IPlatformServices.Current = this;

    sealed class PaymentFeature : IServerFeature
    {
        public void Register(Server server) => server.On<c2gs_rushval>((_, _) => { });
    }

    [Fact]
    public void A_network_that_cannot_be_asked_for_stays_as_it_was()
    {
        Device.HasNetwork = static () => true;
        Device.HasNetwork = static () => throw new IOException("Too many open files");
        Assert.Equal(Network.Local, Device.Network);
    }

    [Theory]
    [InlineData("order_id=A1&sign=x", "A1 of 月卡")]
    [InlineData("order_id=B2", "B2 of 月卡")]
    [InlineData("closed&order_id=C3", "")]
    public void The_shop_collects_payment_for_the_servers_order(string page, string paid)
    {
        AllowErrors("names no order");
        List<string> tips = [];
        UIEventManager.instance.AddEvent<string>(UIEventEnum.NewMessage, tips.Add);
        QuickEventHandle.onPay(new RushValDef { m_id = 3, m_name = "月卡" });
        QuickEventHandle.OpenPaidPage(page);
        UIEventManager.instance.RemoveEvent<string>(UIEventEnum.NewMessage, tips.Add);

        Assert.Equal(paid, string.Join(';', _paid));
        Assert.Equal(paid.Length == 0, tips.Count == 1);
    }

    [Fact]
    public void A_crash_report_contains_no_personal_data()
    {
        CrashLog.Start();
        Log.Info("the last thing that was done");
        CrashLog.Write(new InvalidOperationException("it broke"));
        string note = File.ReadAllText(Assert.Single(Directory.GetFiles(Path.Combine(Files.Data, "logs"), "*.crash.log")));

        Assert.Contains("it broke", note);
        Assert.Contains("the last thing that was done", note);
        Assert.StartsWith(Define.AppVersion, note);
        Assert.DoesNotContain(Device.Id, note);
    }

    void IPlatformServices.Pay(string order, RushValDef? goods) => _paid.Add($"{order} of {goods?.m_name}");
    void IPlatformServices.Report(string what, string value) { }
    void IPlatformServices.Quit() { }
    void IPlatformServices.Restart() { }
}
