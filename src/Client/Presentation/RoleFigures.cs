namespace Willowgate;

/// <summary>Figures for the role screens. A role without a coat shows its career's starting one.</summary>
sealed class RoleFigures : IRoleFigure
{
    public Task<SceneObject?> Make(user_player_data role, SceneObject place)
    {
        var figure = new SceneObject("role", place).Add<PlayerModel>();
        figure.m_info.m_career = (CommonEnum.Career_Type)role.career;
        figure.Bare = PlainFigure.FigureOf(role);
        figure.SetEquipment(role.sex, role.fashion_Id > 0 ? role.fashion_Id : role.clothes_Id, role.weapon_Id, role.weapon_strong_Id,
            role.wing_Id, 0);
        return Task.FromResult<SceneObject?>(figure.Owner);
    }
}
