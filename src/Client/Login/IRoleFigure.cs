namespace Willowgate;

/// Makes the figures that stand on the two role screens.
public interface IRoleFigure
{
    static IRoleFigure? Current { get; set; }

    /// The role's model with its equipment, as a child of `place`. Null when none can be made.
    Task<SceneObject?> Make(user_player_data role, SceneObject place);
}
