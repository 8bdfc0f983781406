namespace Willowgate;

/// The roles of an account as they are dressed. One that is still to be made shows what its calling begins with.
sealed class RoleFigures : IRoleFigure
{
    const int Weapon = 5;

    public Task<SceneObject?> Make(user_player_data role, SceneObject place)
    {
        var figure = new SceneObject("role", place).Add<PlayerModel>();
        figure.m_info.m_career = (CommonEnum.Career_Type)role.career;
        figure.Bare = PlainFigure.FigureOf(role);
        int coat = role.fashion_Id > 0 ? role.fashion_Id : role.clothes_Id, weapon = role.player_id == 0 ? FirstWeapon(role.career) : role.weapon_Id;
        figure.SetEquipment(role.sex, coat, weapon, role.weapon_strong_Id, role.wing_Id, 0);
        return System.Threading.Tasks.Task.FromResult<SceneObject?>(figure.Owner);
    }

    static int FirstWeapon(int career)
    {
        int first = 0;
        foreach (var (id, row) in ItemDefManager.data)
            if (row.m_equipment == Weapon && row.m_usecareer == career && (first == 0 || id < first))
                first = id;
        return first;
    }
}
