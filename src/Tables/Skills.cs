namespace Willowgate.Tables;

/// The sounds of a skill: when the cast begins, when its effect starts, when it hits. 0 is none.
public static partial class SkillDefManager
{
    public static int AttackEffectAudioStar(int id) => Sound(id, 0);
    public static int AttackEffectAudioEnter(int id) => Sound(id, 1);
    public static int AttackEffectAudioEed(int id) => Sound(id, 2);

    static int Sound(int id, int index)
    {
        int[][] sounds = Cells.Numbers(GetDataByID(id)?.m_musicID ?? "");
        return index < sounds.Length ? sounds[index][0] : 0;
    }
}
