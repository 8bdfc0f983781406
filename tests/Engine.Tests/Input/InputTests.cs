namespace Engine.Tests.Inputs;

public sealed class InputTests : Headless
{
    sealed class Steps_and_frames : Component
    {
        public int InSteps, InFrames;

        protected override void OnStep() => InSteps += Input.WentDown(Key.A) ? 1 : 0;
        protected override void OnFrame() => InFrames += Input.WentDown(Key.A) ? 1 : 0;
    }

    [Theory]
    [InlineData(1 / 240.0)]     // several frames per step
    [InlineData(0.1)]           // several steps per frame
    public void A_key_press_is_seen_once_in_steps_and_once_in_frames(double frame)
    {
        var seen = new SceneObject("reader").Add<Steps_and_frames>();
        App.Step(frame);
        Fake.Key(Key.A);
        for (int i = 0; i < 12; i++)
            App.Step(frame);
        Assert.Equal((1, 1), (seen.InSteps, seen.InFrames));
    }

    [Fact]
    public void A_click_between_two_frames_is_a_touch_that_begins_and_ends()
    {
        Fake.Press(new(100, 50));
        Fake.Release();
        App.Step();
        Assert.Equal(new Touch(0, TouchPhase.Began, new(100, 50), default), Input.Touch(0));
        App.Step();
        Assert.Equal(TouchPhase.Ended, Input.Touch(0).Phase);
        App.Step();
        Assert.Equal(0, Input.TouchCount);
    }

    [Fact]
    public void Touches_are_tracked_separately_and_replace_the_mouse_button()
    {
        Fake.Finger(3, new(10, 10));
        Fake.Finger(4, new(90, 10));
        App.Step();
        Fake.Finger(3, new(20, 10));
        Fake.Finger(4, null);
        App.Step();
        Assert.Equal([new(3, TouchPhase.Moved, new(20, 10), new(10, 0)), new(4, TouchPhase.Ended, new(90, 10), default)],
            [Input.Touch(0), Input.Touch(1)]);
    }
}
