using System.Text;

namespace Engine.Tests.Animation;

public sealed class AnimatorTests : Headless
{
    const string Fighter = """
        <animator>
          <state name="idle" clip="lift"/>
          <state name="run" clip="lift" speed="2"/>
          <state name="cast" clip="lift" once="true"><event at="0.9" call="OnEvent" text="End"/><event at="0.4" call="OnEvent" text="Hit"/></state>
          <state name="dance" clip="lift">
           <event at="0" call="OnEvent" text="a"/><event at="0.5" call="OnEvent" text="b"/><event at="1" call="OnEvent" text="c"/>
          </state>
          <rule to="cast" when="skill and skill=3"/>
          <rule from="idle" to="run" when="move>=75 and not move"/>
          <rule from="run" to="idle" when="not move>=75"/>
          <rule from="idle" to="dance" when="on music"/>
          <rule from="cast" to="idle" after="1"/>
        </animator>
        """;

    readonly SceneObject _figure = new("figure");
    readonly Animator _animator;
    readonly Listener _heard;

    sealed class Listener : Component, IClipEvents
    {
        public readonly List<string> Texts = [];
        public Action? Then;

        public void OnClipEvent(string call, string text)
        {
            Texts.Add(text);
            Then?.Invoke();
        }
    }

    public AnimatorTests()
    {
        _figure.Add<Skeleton>().Model = Model.Read(Glb.Post());
        _heard = _figure.Add<Listener>();
        _animator = _figure.Add<Animator>();
        _animator.File = AnimatorFile.Read(new(null!, "fighter", "fighter.xml", Encoding.UTF8.GetBytes(Fighter)));
    }

    [Fact]
    public void Rules_lead_from_state_to_state_and_one_name_holds_separate_values()
    {
        Assert.Equal("idle", _animator.State);

        _animator.Set("move", 75f);
        App.Step();
        Assert.Equal(("run", 0.5f), (_animator.State, _animator.StateLength));

        _animator.Set("move", 74.9f);
        App.Step();
        Assert.Equal("idle", _animator.State);

        _animator.Set("skill", true);
        App.Step();
        Assert.Equal("idle", _animator.State);
        _animator.Set("skill", 3);
        App.Step();
        Assert.Equal("cast", _animator.State);

        _animator.Set("skill", false);
        Steps(0.9);
        Assert.Equal("cast", _animator.State);
        Steps(0.2);
        Assert.Equal("idle", _animator.State);

        _animator.Trigger("music");
        App.Step();
        Assert.Equal("dance", _animator.State);
        _animator.Play("idle");
        App.Step();
        Assert.Equal("idle", _animator.State);
    }

    [Theory]
    [InlineData(1 / 60.0)]
    [InlineData(0.15)]
    public void Each_clip_event_fires_once_per_loop_and_in_order(double frame)
    {
        _animator.Play("dance");
        for (double time = 0; time < 2.3; time += frame)
            App.Step(frame);
        Assert.Equal(["a", "b", "c", "a", "b", "c", "a"], _heard.Texts);
    }

    [Fact]
    public void Events_that_a_jump_passes_over_or_that_come_after_leaving_are_not_raised()
    {
        _animator.Play("cast", at: 0.5f);
        Steps(0.6);
        Assert.Equal(["End"], _heard.Texts);

        // The hit handler starts another state, so the end event never fires.
        _heard.Texts.Clear();
        _heard.Then = () => _animator.Play("idle");
        _animator.Play("cast");
        Steps(1.5);
        Assert.Equal(["Hit"], _heard.Texts);
    }

    [Fact]
    public void Play_calls_back_once_after_its_loop_and_fade_unless_the_object_is_gone()
    {
        int ended = 0;
        _animator.Play("cast", fade: 0.2f, ended: () => ended++);
        Steps(1.1);
        Assert.Equal((0, "idle"), (ended, _animator.State));
        Steps(2);
        Assert.Equal(1, ended);

        _animator.Play("run", ended: () => ended++);
        _figure.Destroy();
        Steps(2);
        Assert.Equal(1, ended);
    }

    [Fact]
    public void Disabling_pauses_the_animator_and_hiding_restarts_it()
    {
        _animator.Set("move", 100f);
        Steps(0.2);
        _animator.Enabled = false;
        double stopped = _animator.StateTime;
        Steps(0.2);
        _animator.Enabled = true;
        Assert.Equal(("run", stopped), (_animator.State, _animator.StateTime));

        _figure.Active = false;
        _figure.Active = true;
        Assert.Equal("idle", _animator.State);
        App.Step();
        Assert.Equal("run", _animator.State);
    }

    [Fact]
    public void A_figure_still_moves_after_a_week()
    {
        _animator.Speed = 7 * 86400 * 60;
        App.Step();
        _animator.Speed = 1;
        double before = _animator.StateTime;
        Steps(10);
        Assert.InRange(_animator.StateTime - before, 9.9, 10.1);
    }
}
