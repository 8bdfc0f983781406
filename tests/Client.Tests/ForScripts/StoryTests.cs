namespace Willowgate.Tests.ForScripts;

public class StoryTests : ClientTest
{
    static void Pass(double seconds)
    {
        for (int i = 0; i < seconds * 60; i++)
            App.Step();
    }

    [Fact]
    public void A_script_survives_saving_with_the_fields_that_it_does_not_know()
    {
        var story = new StoryFile { name = "柳门" };
        Assert.Equal((1, 2, -1), (story.add_todo_next(0, 0, 3, 0), story.add_todo_right(0, 0, 0, 2), story.add_todo_next(9, 0, 0, 0)));
        story.get_todo_by_id(1)!.fv1 = 1.5f;
        byte[] unknownField = [9 << 3, 7];
        byte[] bytes = [.. story.ToByteArray(), .. unknownField];

        var loaded = new StoryFile();
        List<string> actors = [];
        Assert.True(loaded.LoadInfo(bytes, actors));

        Assert.Equal(["MainCamera"], actors);
        Assert.False(loaded.whoList[0].create);
        Assert.Equal((45225f, 45190f, 1.5f), (loaded.mapTodoRect[1].X, loaded.mapTodoRect[2].Y, loaded.get_todo_by_id(1)!.fv1));
        Assert.Equal(bytes, loaded.ToByteArray());
    }

    [Fact]
    public void A_broken_file_leaves_the_script_as_it_was()
    {
        var other = new StoryFile { name = "other" };
        other.get_todo_by_id(other.add_todo_next(0, 0, 0, 0))!.todoId = 0;
        var story = new StoryFile { name = "kept" };

        Assert.False(story.LoadInfo(other.ToByteArray(), []));
        Assert.False(story.LoadInfo(story.ToByteArray()[..^2], []));

        Assert.Equal("kept", story.name);
        Assert.Equal(2, TakeErrors().Count());
    }

    [Fact]
    public void A_hidden_actor_acts_again_and_a_circle_does_not_hang()
    {
        var actor = new SceneObject("actor");
        var story = new StoryFile();
        story.whoList.Add(new() { name = "actor" });
        (story.root.whoOrder, story.root.fv1, story.root.bv1, story.root.x1) = (1, 2, true, 4);
        int hide = story.add_todo_next(0, 1, StoryFile.ObjectStep, StoryFile.ShowOrHide);
        var show = story.get_todo_by_id(story.add_todo_next(hide, 1, StoryFile.ObjectStep, StoryFile.ShowOrHide))!;
        (show.bv1, show.delay) = (true, 1);
        var circle = story.get_todo_by_id(story.add_todo_next(show.todoId, 1, StoryFile.ObjectStep, StoryFile.LookAt))!;
        circle.next = circle.todoId;

        story.Play();
        Pass(1.9);
        Assert.True(actor.Active);
        Pass(0.3);
        Assert.False(actor.Active);
        Pass(1.2);

        Assert.True(actor.Active);
        Assert.Equal(4, actor.Position.X, 0.2);
    }
}
