namespace Willowgate;

/// <summary>Messages that change the player's data or other units' properties.</summary>
static class PropertyMessages
{
    static PlayerData Player => GameGlobalData.instance.playerData;

    /// <summary>After a change of sex or career the player is asked to return to the role screen.</summary>
    static async void AskToReturn(int text)
    {
        if (await UIHelper.Tell(Helpers.Language(text), isOptional: false))
            LoginFlow.ChangeRole();
    }

    [MessageHandler]
    static void Processergs2c_player_property(gs2c_player_property message) => Player.Init(message);

    [MessageHandler]
    static void Processergs2c_player_fight_property(gs2c_player_fight_property message) => Player.FightPropertyChange(message);

    [MessageHandler]
    static void Processergs2c_exp_changed(gs2c_exp_changed message) =>
        Player.ExpChange(message.value, message.add_value, message.change_reason);

    [MessageHandler]
    static void Processergs2c_money_changed(gs2c_money_changed message) => Player.MoneyChange(message);

    [MessageHandler]
    static void Processergs2c_player_single_property(gs2c_player_single_property message)
    {
        var type = (Property_Type)message.type;
        if (type is Property_Type.ResetSex or Property_Type.ResetCareer)
        {
            ChangeSexOrCareer(Player.m_info, type, (int)message.value);
            if (IHeroUnit.Current.Unit is { } unit)
                ChangeSexOrCareer(unit.m_info, type, (int)message.value);
            UIEventManager.instance.OnEvent(UIEventEnum.HeroFigureChanged);
            if (type == Property_Type.ResetSex)
                UIEventManager.instance.OnEvent(UIEventEnum.HeroSexChanged);
            Player.RaisePropertyChanged(message.type, message.value, isQuiet: true);
            AskToReturn(type == Property_Type.ResetSex ? 900427 : 900426);
        }
        else if (IHeroUnit.Current.Unit is { } hero)
            hero.ChangeStates(message.type, message.value, true);
    }

    static void ChangeSexOrCareer(GamePlayerInfo info, Property_Type type, int value)
    {
        if (type == Property_Type.ResetSex)
            info.m_sex = value;
        else
            info.m_career = (CommonEnum.Career_Type)value;
        info.m_modelName = CharacterBase.BareBody(info.m_sex);
    }

    [MessageHandler(Reuse = true)]
    static void Processergs2c_player_single_property_sync(gs2c_player_single_property_sync message)
    {
        var type = (Property_Type)message.type;
        var unit = CharacterManager.instance.GetCharacter(message.player_id);
        bool isHero = unit is not null && unit == IHeroUnit.Current.Unit;
        if (!isHero && type is Property_Type.ResetSex or Property_Type.ResetCareer && unit is MessageCharacterController other)
        {
            ChangeSexOrCareer(other.m_info, type, (int)message.value);
            other.ChangeModelMesh();
        }
        unit?.ChangeStates(message.type, message.value, isHero);
        if (type is Property_Type.Hp or Property_Type.HpMax && !isHero && unit?.m_info is { } info)
            UIEventManager.instance.OnEvent(UIEventEnum.HeroHealth, info.m_HP, info.m_maxHP, info.m_ID);
    }

    [MessageHandler]
    static void Processergs2c_change_career(gs2c_change_career message) =>
        PlayerManager.instance.Find(message.id)?.MeshController.Live()?.SetCareer(message.career);
}
