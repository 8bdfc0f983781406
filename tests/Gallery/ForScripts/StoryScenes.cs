using Willowgate.Story;

namespace Willowgate.Gallery;

static class StoryScenes
{
    /// <summary>Two figures walk up to each other, turn and bow, by a script that was saved and loaded.</summary>
    [Scene("story", World = true, Seconds = 4.2f)]
    static void Meeting(SceneObject stage)
    {
        var story = new StoryFile { name = "meeting" };
        story.root.whoOrder = 1;
        int west = story.add_todo_next(0, 1, StoryFile.WalkStep, 0);
        AddActor(story, stage, "warrior_man_1", side: -1, west);
        AddActor(story, stage, "taoist_woman_1", side: 1, story.add_todo_right(west, 2, StoryFile.WalkStep, 0));

        var loaded = new StoryFile();
        loaded.LoadInfo(story.ToByteArray(), []);
        loaded.Play();
    }

    /// <summary>Puts the figure at its side of the stage and writes its steps from `walkId` on.</summary>
    static void AddActor(StoryFile story, SceneObject stage, string model, int side, int walkId)
    {
        var actor = new SceneObject(model) { Position = new(side * 3, 0, -2) };
        Put.Figure(actor, $"people/{model}", 0, 0, animator: "people/blade");
        story.whoList.Add(new() { name = model });

        var walk = story.get_todo_by_id(walkId)!;
        (walk.x1, walk.bv1, walk.sv1) = (side * 0.8f, true, "run");
        (walk.bv2, walk.sv2) = (true, "idle");
        var turn = Next(story, walk, StoryFile.TweenStep);
        (turn.bv2, turn.y1, turn.fv1) = (true, -side * 90, 0.3f);
        Next(story, turn, StoryFile.AnimationStep).sv1 = "gesture2";
    }

    static Todo Next(StoryFile story, Todo step, int type) => story.get_todo_by_id(story.add_todo_next(step.todoId, step.whoOrder, type, 0))!;
}
