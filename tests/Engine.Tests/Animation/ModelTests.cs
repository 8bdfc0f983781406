namespace Engine.Tests.Animation;

public sealed class ModelTests : Headless
{
    [Fact]
    public void A_model_is_read_mirrored_and_posed_by_its_clip()
    {
        var model = Model.Read(Glb.Post());
        Assert.Equal(new Bounds(new(-2, 1, 0), new(-1, 2, 0)), model.Mesh!.Bounds);

        var skeleton = new SceneObject("figure").Add<Skeleton>();
        skeleton.Model = model;
        skeleton.Show(new(model.Clip("lift"), 1), default, 1);

        // The triangle's second corner lies one to the left of the joint, which went up by two and turned it downward.
        var joint = skeleton.Joint(skeleton.Find("top"));
        Assert.True(Maths.Same(new Vector3(-1, 3, 0), joint.Translation));
        Assert.True(Maths.Same(new Vector3(-1, 4, 0), Corner(skeleton, new(-2, 1, 0))));

        skeleton.Show(new(model.Clip("lift"), 0.5f), default, 1);
        Assert.True(Maths.Same(new Vector3(-1, 2, 0), skeleton.Joint(1).Translation));
    }

    /// <summary>A vertex bound to the upper joint, skinned as the GPU would.</summary>
    static Vector3 Corner(Skeleton skeleton, Vector3 at)
    {
        var rows = skeleton.Rows!.AsSpan(3);
        var corner = new Vector4(at, 1);
        return new(Vector4.Dot(rows[0], corner), Vector4.Dot(rows[1], corner), Vector4.Dot(rows[2], corner));
    }

    [Fact]
    public void The_first_pose_of_another_clip_of_the_same_file_allocates_nothing()
    {
        var skeleton = new SceneObject("figure").Add<Skeleton>();
        skeleton.Model = Model.Read(Glb.Post());
        var lift = skeleton.Model.Clip("lift")!;
        skeleton.Show(new(lift, 0), default, 1);
        skeleton.Joint(0);

        skeleton.Show(new(new Motion("wave", lift.Rig, 1, 1, new JointPose[lift.Rig.Count]), 0), default, 1);
        long before = GC.GetAllocatedBytesForCurrentThread();
        skeleton.Joint(0);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    [Fact]
    public void An_object_follows_a_joint()
    {
        var figure = new SceneObject("figure") { Position = new(10, 0, 0) };
        var skeleton = figure.Add<Skeleton>();
        skeleton.Model = Model.Read(Glb.Post());
        var holder = new SceneObject("holder", figure) { Position = new(0, 0, 5), Angles = new(0, 90, 0) };
        var weapon = new SceneObject("weapon", holder);
        weapon.Add<FollowJoint>().Joint = "top";
        App.Step();
        Assert.True(Maths.Same(new Vector3(9, 1, 0), weapon.WorldPosition));
        Assert.True(Maths.Same(Quaternion.Identity, weapon.WorldRotation));
    }
}
