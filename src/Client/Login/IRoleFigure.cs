namespace Willowgate;

/// <summary>Makes the figures that stand on the two role screens.</summary>
public interface IRoleFigure
{
    static IRoleFigure? Current { get; set; }

    /// <summary>The role's model with its equipment, as a child of `place`. Null when none can be made.</summary>
    Task<SceneObject?> Make(user_player_data role, SceneObject place);
}
