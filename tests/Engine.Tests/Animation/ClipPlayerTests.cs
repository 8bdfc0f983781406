using System.Text;

namespace Engine.Tests.Animation;

public sealed class ClipPlayerTests : Headless
{
    [Fact]
    public void A_clip_moves_the_child_objects_and_ends_once()
    {
        var stage = new SceneObject("stage");
        var door = new SceneObject("door", new SceneObject("wall", stage));
        var player = stage.Add<ClipPlayer>();
        player.File = ClipFile.Read(new(null!, "open", "open.clip.xml", Encoding.UTF8.GetBytes("""
            <clip length="2">
              <track path="wall/door" of="Position"><key t="0" v="0,1"/><key t="1" v="4,1"/></track>
              <track path="wall" of="Active"><key t="0" v="true"/><key t="1.5" v="false"/></track>
            </clip>
            """)));
        int ended = 0;
        player.Ended.Add(() => ended++);

        player.Play();
        Steps(0.5);
        Assert.True(Vector3.Distance(new(2, 1, 0), door.Position) < 1e-3f);
        Steps(0.75);
        Assert.Equal((new Vector3(4, 1, 0), true), (door.Position, door.ActiveInScene));
        Steps(3);
        Assert.Equal((false, 1), (door.ActiveInScene, ended));
        player.Stop();
        Assert.Equal((new Vector3(0, 1, 0), true), (door.Position, door.ActiveInScene));
    }
}
