namespace Willowgate;

/// <summary>The bar as a wheel, which a drag turns and a swipe flips by a third. Position k shows wheel slot k + 1.</summary>
public sealed class SkillButtonRotate : Component
{
    const float DegreesPerUnit = -0.1f, PageDegrees = 120, PageSeconds = 0.5f, SwipePixels = 100;

    public List<SkillItem> m_skills = [];

    [Field] SceneObject m_rota = null!;

    Vector2 startPos;

    /// <summary>Degrees that the running page turn still has to go.</summary>
    float _turnLeft;

    [Own] public float Angle { get; private set; }

    protected override void OnCreated()
    {
        foreach (var listener in m_skills.Select(slot => Ui.Listen(slot.Owner)))
        {
            listener.DragStart.Add(_ => SkillDragStart(Ui.Touch.Position));
            listener.Drag.Add((_, delta) => Turn((delta.X + delta.Y) * DegreesPerUnit));
            listener.DragEnd.Add(_ => SkillDragEnd(Ui.Touch.Position));
        }
    }

    protected override void OnEnabled()
    {
        Listen(UIEventEnum.SkillWheelChanged, Refresh);
        Listen(UIEventEnum.SkillUse, SkillUseHandler);
        Refresh();
    }

    protected override void OnDisabled() => MainCharacterSkills.instance.IsTurning = false;

    void Refresh()
    {
        for (int i = 0; i < m_skills.Count; i++)
            m_skills[i].SetData(MainCharacterSkills.instance.GetRotateSlotSkill(i + 1));
    }

    /// <summary>All slots sweep while the cast lasts.</summary>
    void SkillUseHandler(int position, float milliseconds)
    {
        if (MainCharacterSkills.instance.GetSlotSkill(position + 1) is { } used)
            m_skills.ForEach(slot => slot.BeginPublicCoolDown(CastTimes.Of(used.m_info, HeroCasts.AttackSpeed).Seconds));
    }

    void OnClickSkill1()
    {
        if (MainCharacter.instance?.controller.AreSkillsLocked == false)
            UIEventManager.instance.OnEvent(UIEventEnum.SkillButton, 0, false);
    }

    public void SkillDragStart(Vector2 place)
    {
        MainCharacterSkills.instance.IsTurning = true;
        startPos = place;
    }

    /// <summary>In the lower right of the screen, a long swipe up and right turns a page on, a short
    /// one down and left turns it back.</summary>
    public void SkillDragEnd(Vector2 place)
    {
        MainCharacterSkills.instance.IsTurning = false;
        if (_turnLeft != 0 || place.X <= Screen.Width * 3 / 4 || place.Y >= Screen.Height * 2 / 3)
            return;
        var way = place - startPos;
        if (way is { X: > 0, Y: > 0 } && way.Length() > SwipePixels)
            _turnLeft = -PageDegrees;
        else if (way is { X: < 0, Y: < 0 } && way.Length() < SwipePixels)
            _turnLeft = PageDegrees;
    }

    protected override void OnFrame()
    {
        if (_turnLeft == 0)
            return;
        float left = Maths.Towards(_turnLeft, 0, PageDegrees / PageSeconds * Clock.Delta);
        Turn(_turnLeft - left);
        _turnLeft = left;
    }

    /// <summary>The icons stay upright.</summary>
    void Turn(float degrees)
    {
        Angle += degrees;
        m_rota.Angles = new(0, 0, Angle);
        foreach (var slot in m_skills)
            slot.Owner.Angles = new(0, 0, -Angle);
    }
}
