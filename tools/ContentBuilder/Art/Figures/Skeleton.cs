namespace Willowgate.ContentBuilder.Art.Figures;

/// <summary>Joints by name, parents first, each positioned relative to its parent. Children follow their parent's rotation.</summary>
sealed class Skeleton(params (string Name, string Parent, Vector3 At)[] joints)
{
    /// <summary>A person 1.25 units tall, feet at 0, who faces +z; the left hand is at +x.</summary>
    public static readonly Skeleton Person = new(
        ("ground", "", new(0, 0, 0)), ("root", "ground", new(0, 0, 0)), ("hips", "root", new(0, .40f, 0)),
        ("chest", "hips", new(0, .11f, 0)), ("head", "chest", new(0, .295f, 0)),
        ("armL", "chest", new(.165f, .225f, 0)), ("foreL", "armL", new(0, -.145f, 0)), ("handL", "foreL", new(0, -.135f, 0)),
        ("armR", "chest", new(-.165f, .225f, 0)), ("foreR", "armR", new(0, -.145f, 0)), ("handR", "foreR", new(0, -.135f, 0)),
        ("legL", "hips", new(.085f, -.02f, 0)), ("shinL", "legL", new(0, -.165f, 0)), ("footL", "shinL", new(0, -.155f, 0)),
        ("legR", "hips", new(-.085f, -.02f, 0)), ("shinR", "legR", new(0, -.165f, 0)), ("footR", "shinR", new(0, -.155f, 0)),
        ("skirt", "hips", new(0, .02f, 0)), ("cloak", "chest", new(0, .22f, -.11f)),
        ("weapon", "handR", new(0, -.015f, 0)), ("tip", "weapon", new(0, 0, .55f)), ("offhand", "handL", new(0, -.015f, 0)),
        ("back", "chest", new(0, .17f, -.15f)), ("hit", "chest", new(0, .10f, .14f)), ("top", "root", new(0, 1.42f, 0)),
        ("hemL", "legL", new(0, -.165f, 0)), ("hemR", "legR", new(0, -.165f, 0)));

    readonly Dictionary<string, int> _names = joints.Select((joint, i) => (joint.Name, i)).ToDictionary();

    public int Count => joints.Length;
    public int this[string name] => _names[name];
    public string Name(int joint) => joints[joint].Name;
    public Vector3 At(int joint) => joints[joint].At;
    public int Parent(int joint) => joint == 0 ? -1 : _names[joints[joint].Parent];

    /// <summary>A joint's position in the rest pose.</summary>
    public Vector3 Rest(int joint) => joint == 0 ? joints[0].At : Rest(Parent(joint)) + joints[joint].At;
}
