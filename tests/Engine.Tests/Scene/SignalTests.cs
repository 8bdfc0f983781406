namespace Engine.Tests.Scene;

public sealed class SignalTests : Headless
{
    [Fact]
    public void Handlers_run_in_order_and_changes_wait_for_the_next_time()
    {
        var signal = new Signal<int>();
        var me = new SceneObject("me");
        string heard = "";
        void B() => heard += "b";
        void Late() => heard += "l";
        signal.Add(() => { heard += "a"; signal.Remove(B); signal.Add(Late); });
        signal.Add(B);
        signal.Add((sender, value) => heard += $"{sender.Name}{value}");
        signal.Raise(me, 5);
        Assert.Equal("ame5", heard);
        heard = "";
        signal.Clear();
        signal.Add(B);
        signal.Add(B);
        signal.Raise(me, 5);
        Assert.Equal("bb", heard);
    }

    [Fact]
    public void A_handler_may_correct_the_value_for_those_after_it()
    {
        var signal = new Signal<int>();
        var me = new SceneObject("me");
        var heard = new List<int>();
        signal.Add((_, value) => { heard.Add(value); if (value > 3) signal.Raise(me, 3); });
        signal.Add((_, value) => heard.Add(value));
        signal.Raise(me, 9);
        Assert.Equal([9, 3], heard);
    }
}
