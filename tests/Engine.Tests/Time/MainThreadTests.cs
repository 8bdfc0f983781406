namespace Engine.Tests.Time;

public sealed class MainThreadTests : Headless
{
    [Fact]
    public void Long_work_is_spread_over_frames_in_its_order_and_waits_for_one_frame_at_most()
    {
        List<(int Action, long Frame)> ran = [];
        Clock.Reset(byHand: false);
        App.Step();
        long first = Clock.Frame + 1;
        for (int i = 0; i < 4; i++)
        {
            int action = i;
            MainThread.Post(() =>
            {
                ran.Add((action, Clock.Frame - first));
                Thread.Sleep(20);
            });
        }
        for (int i = 0; i < 3; i++)
            App.Step();
        Assert.Equal([(0, 0), (1, 1), (2, 1), (3, 1)], ran);
    }
}
