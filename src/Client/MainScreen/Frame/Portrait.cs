namespace Willowgate;

static class Portrait
{
    /// <summary>The face of the figure that the unit wears, else a plain one of its sex.</summary>
    public static void Show(Sprite sprite, GameCharacterInfo unit)
    {
        var heads = Assets.Load<Atlas>("Heads");
        string face = unit.m_head.Length > 0 ? unit.m_head : unit.m_modelName;
        (sprite.Atlas, sprite.Picture) = heads?.Find(face) is not null
            ? (heads, face)
            : (Assets.Load<Atlas>("Common"), unit.m_sex == 1 ? "toux_003" : "toux_girl");
    }
}
