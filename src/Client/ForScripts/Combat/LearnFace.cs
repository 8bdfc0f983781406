namespace Willowgate;

/// A page for learning a skill, which a template may carry.
public sealed class LearnFace : Component
{
    public SceneObject m_face = null!;

    public void Open() => m_face.Active = true;
    public void Close() => m_face.Active = false;
}
