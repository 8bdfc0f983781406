namespace Willowgate;

/// <summary>A page for learning a skill, which a template may carry.</summary>
public sealed class LearnFace : Component
{
    public SceneObject m_face = null!;
    public NeedItemSlot? m_slot1, m_slot2;
    public Button? m_learnBtn;

    public void Open(Skill? skill = null) => m_face.Active = true;
    public void Close() => m_face.Active = false;
}
