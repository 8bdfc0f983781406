namespace Willowgate.PracticeServer;

/// <summary>Everybody may be attacked from its beginning on; afterwards the role has his own attack mode again.</summary>
sealed class OpenFight(Progress progress)
{
    const int Peace = 1, All = 4;

    long _ownMode;

    public void Begin()
    {
        _ownMode = Math.Max(progress[Property_Type.PkState], Peace);
        progress.Set(Property_Type.PkState, All);
    }

    public void End() => progress.Set(Property_Type.PkState, _ownMode);
}
