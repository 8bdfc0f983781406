namespace Willowgate;

/// <summary>What answers each request. A message `gs2c_x` answers `c2gs_x` without a line here;
/// `messages.txt` says which requests only ask.</summary>
static class Answers
{
    const int AskLottery = 3, AskOffers = 1, OrderClosed = 0, PaidInGame = 3;

    /// <summary>Operations that only ask.</summary>
    static readonly HashSet<NpcOperation> s_askingOperations =
    [
        NpcOperation.AskCastleDonation, NpcOperation.AskBreak, NpcOperation.AskDevils, NpcOperation.AskInsurance,
        NpcOperation.AskChangeServer, NpcOperation.AskRecyclingBonus, NpcOperation.AskWorshipped,
        NpcOperation.AskPlayersLeft, NpcOperation.AskWorshippedCrossServer, NpcOperation.AskStoredValue,
        NpcOperation.AskCastleCountdown, NpcOperation.AskCastleHolder, NpcOperation.AskCastleSchedule,
        NpcOperation.AskMonsterOwner, NpcOperation.MainScreenShown,
    ];

    /// <summary>Where no message of that name comes, or another one too. Some requests are answered by a changed value alone.</summary>
    static readonly Dictionary<int, Func<IMessage, bool>> s_byMessage = new()
    {
        [c2ls_register_test.Id] = static reply => reply is ls2c_register_ret,
        [c2ls_cancellation_test.Id] = static reply => reply is ls2c_cancellation_ret,
        [c2gs_create_player.Id] = static reply => reply is gs2c_create_player_ret,
        [c2gs_delete_player.Id] = static reply => reply is gs2c_delete_player_ret,

        [c2gs_change_pk_state.Id] = static reply => IsProperty(reply, Property_Type.PkState),
        [c2gs_pre_transfer_shoes.Id] = IsJourney,
        [c2gs_pre_changemap_at_transport.Id] = IsJourney,
        [c2gs_pre_enter_copy_map.Id] = IsJourney,
        [c2gs_pre_transport_by_npc.Id] = IsJourney,
        [c2gs_pre_leave_copy_map.Id] = IsJourney,
        [c2gs_cross_req.Id] = IsJourney,
        [c2gs_change_career.Id] = static reply => reply is gs2c_change_career || IsProperty(reply, Property_Type.ResetCareer),

        [c2gs_use_item.Id] = static reply => IsGoods(reply) || reply is gs2c_pre_transfer_item,
        [c2gs_bag_sell_items.Id] = IsBag,
        [c2gs_equip_decompose.Id] = IsBag,
        [c2gs_bag_sort.Id] = static reply => reply is gs2c_bag_items,
        [c2gs_bag_to_warehouse.Id] = IsBag,
        [c2gs_warehouse_to_bag.Id] = IsBag,
        [c2gs_split_item_to_bag.Id] = IsBag,
        [c2gs_exchang_special_item.Id] = static reply => reply is gs2c_exchang_special_item_res or gs2c_bag_delete_items,
        [c2gs_equip_item.Id] = IsWorn,
        [c2gs_unequip_item.Id] = IsWorn,
        [c2gs_offer_item_task.Id] = static reply => reply is gs2c_complete_task,

        [c2gs_rushval.Id] = static reply => reply is gs2c_rushval or gs2c_rushval_type { type: OrderClosed or PaidInGame },
        [c2gs_rushval_buy.Id] = IsGoods,
        [c2gs_shop_buy.Id] = IsGoods,
        [c2gs_get_first_rushval_award.Id] = IsGoods,
        [c2gs_get_time_card_daily_gold.Id] = IsGoods,
        [c2gs_buy_fund.Id] = static reply => reply is gs2c_init_activity_of_buy_record || IsGoods(reply),
        [c2gs_get_mail_items.Id] = static reply => reply is gs2c_mail_op,

        [c2gs_addordelorinitblacklistmember.Id] = static reply => reply is gs2c_blacklistupdate or gs2c_initeblacklist,
        [c2gs_search_player.Id] = static reply => reply is gs2c_search_friend,
        [c2gs_create_team.Id] = static reply => reply is gs2c_team_info,
        [c2gs_dissolve_team.Id] = static reply => reply is gs2c_remove_team,
        [c2gs_team_kick_out_member.Id] = static reply => reply is gs2c_remove_team_member,
        [c2gs_get_sign_in_award.Id] = static reply => reply is gs2c_get_sign_in_award or gs2c_continue_sign_in_award,
        [c2gs_change_title.Id] = static reply => IsProperty(reply, Property_Type.TitleId),
        // Without a contribution it is another member's donation.
        [c2gs_devote_league.Id] = static reply => reply is gs2c_devote_league { devote: not 0 },
    };

    static readonly Dictionary<NpcOperation, Func<IMessage, bool>> s_byOperation = new()
    {
        [NpcOperation.ExchangeGold] = IsGoods,
        [NpcOperation.Heal] = static reply => IsProperty(reply, Property_Type.Hp) || IsProperty(reply, Property_Type.Mp),
        [NpcOperation.BuyRage] = static reply => IsProperty(reply, Property_Type.BerserkTitle),
        [NpcOperation.ChangeSex] = static reply => IsProperty(reply, Property_Type.ResetSex),
        [NpcOperation.DonateLittle] = static reply => IsValue(reply, NpcValue.CastleDonation),
        [NpcOperation.DonateMuch] = static reply => IsValue(reply, NpcValue.CastleDonation),
        [NpcOperation.ClaimCastleReward] = static reply => IsValue(reply, NpcValue.CastleDonation),
        [NpcOperation.ShortenBreakByOneDay] = static reply => IsValue(reply, NpcValue.BreakTime),
        [NpcOperation.ShortenBreakByThreeDays] = static reply => IsValue(reply, NpcValue.BreakTime),
        [NpcOperation.EndBreak] = static reply => IsValue(reply, NpcValue.BreakTime),
        // Those that are answered like the deeds of their page: the answers come in the order of the requests.
        [NpcOperation.AskCastleDonation] = static reply => IsValue(reply, NpcValue.CastleDonation),
        [NpcOperation.AskBreak] = static reply => IsValue(reply, NpcValue.BreakTime),
        [NpcOperation.AskDevils] = static reply => reply is gs2c_get_smalldevil_data,
        [NpcOperation.AskInsurance] = static reply => reply is gs2c_get_bigdevil_data,

        [NpcOperation.TrainDevil] = static reply => reply is gs2c_get_smalldevil_data or gs2c_get_bigdevil_data,
        [NpcOperation.InsureFive] = static reply => reply is gs2c_get_bigdevil_data,
        [NpcOperation.InsureTen] = static reply => reply is gs2c_get_bigdevil_data,
        [NpcOperation.SynthesizeOnce] = static reply => IsResult(reply, NpcResult.Synthesized, NpcResult.SynthesisFailed),
        [NpcOperation.SynthesizeTen] = static reply => IsResult(reply, NpcResult.Synthesized, NpcResult.SynthesisFailed),
        [NpcOperation.RaiseLine] = static reply => IsValue(reply, NpcValue.LineRow),
        [NpcOperation.RaiseInnerPower] = static reply => IsValue(reply, NpcValue.LineRow),
        [NpcOperation.RaiseSoulStage] = static reply => IsValue(reply, NpcValue.LineRow),
        [NpcOperation.RaiseSoulLevel] = static reply => IsValue(reply, NpcValue.LineRow),
        [NpcOperation.RaiseSoulStar] = static reply => IsValue(reply, NpcValue.LineRow),
        [NpcOperation.RefineSoul] = static reply => reply is gs2c_binhun_xilian,
        [NpcOperation.Donate] = static reply => reply is gs2c_rank_open,
        [NpcOperation.ChangeServer] = static reply => IsResult(reply, NpcResult.ServerChanged),
        [NpcOperation.ActivateWings] = static reply => reply is gs2c_wing_train,
        [NpcOperation.ActivateMount] = static reply => reply is gs2c_wing_train,
        [NpcOperation.TrainLook] = static reply => reply is gs2c_wing_train,
        [NpcOperation.ShowWings] = static reply => reply is gs2c_wing_train,
        [NpcOperation.Ride] = static reply => reply is gs2c_wing_train,
        [NpcOperation.SummonHolyPet] = static reply => IsProperty(reply, Property_Type.Companion),
        [NpcOperation.Worship] = static reply => IsValue(reply, NpcValue.WorshipsLeft),
        [NpcOperation.WorshipCrossServer] = static reply => IsValue(reply, NpcValue.CrossServerWorshipsLeft),
        [NpcOperation.TakeDailyGift] = IsGoods,
        [NpcOperation.GoToMap] = IsJourney,
        [NpcOperation.RaiseVipLevel] = static reply => IsProperty(reply, Property_Type.VipLevel),
        [NpcOperation.RefuseFriendRequests] = static reply =>
            IsResult(reply, NpcResult.SettingFailed) || IsValue(reply, NpcValue.RefusesFriendRequests),
        [NpcOperation.ChangeCareer] = static reply => IsProperty(reply, Property_Type.ResetCareer),
        [NpcOperation.ConfirmRealName] = static reply => IsValue(reply, NpcValue.RealName),
        [NpcOperation.RedeemCode] = IsGoods,
    };

    /// <summary>Deeds of one row wait for each other, whatever they contain: the result of one changes what the next would do.</summary>
    static readonly int[][] s_exclusive =
    [
        [c2gs_equip_xilian.Id, c2gs_equip_replace_prop.Id], [c2gs_equip_star.Id], [KindOf(NpcOperation.RefineSoul)],
        [c2gs_holidygift_lottery.Id], [c2gs_begin_start_arena.Id], [c2gs_auction_buy.Id], [c2gs_auction_up.Id], [c2gs_rushval.Id],
        [c2gs_pre_transfer_shoes.Id],
    ];

    /// <summary>Requests of one kind are answered alike: by their message, operations by their number too.</summary>
    public static int KindOf(IMessage request) =>
        request is c2gs_npc_operator operation ? KindOf((NpcOperation)operation.operator_type) : request.MessageId;

    /// <summary>What answers such a request is known.</summary>
    public static bool AreKnown(IMessage request) => request is c2gs_npc_operator { operator_type: var operation }
        ? s_byOperation.ContainsKey((NpcOperation)operation)
        : MessageTable.AnswerTo(request.MessageId) != 0 || s_byMessage.ContainsKey(request.MessageId);

    /// <summary>It may be sent again while its answer is due.</summary>
    public static bool IsRepeatable(IMessage request) => IsQuestion(request) || MessageTable.IsRepeatable(request.MessageId);

    /// <summary>It changes nothing at the server, so that it may be asked anew when its answer is lost.</summary>
    public static bool IsQuestion(IMessage request) => request switch
    {
        c2gs_npc_operator { operator_type: var operation } => s_askingOperations.Contains((NpcOperation)operation),
        c2gs_holidygift_lottery { type: AskLottery } or c2gs_discount_shop_op { type: AskOffers } => true,
        _ => MessageTable.IsQuestion(request.MessageId),
    };

    public static bool Answer(IMessage request, IMessage reply)
    {
        var known = request is c2gs_npc_operator { operator_type: var operation }
            ? s_byOperation.GetValueOrDefault((NpcOperation)operation)
            : s_byMessage.GetValueOrDefault(request.MessageId);
        return (known?.Invoke(reply) ?? reply.MessageId == MessageTable.AnswerTo(request.MessageId)) && Names(reply, request);
    }

    /// <summary>False when the reply names another request than this one. Fields that a server is not bound to fill say nothing.</summary>
    static bool Names(IMessage reply, IMessage request) => (reply, request) switch
    {
        (gs2c_rank_open answer, c2gs_rank_open question) => answer.type == question.type,
        (gs2c_rank_flip answer, c2gs_rank_flip question) => (answer.type, answer.page) == (question.type, question.page),
        (gs2c_rank_look answer, c2gs_rank_look question) => answer.id == question.player_id,
        (gs2c_rank_reward_info answer, c2gs_rank_reward_info question) => answer.id == question.id,
        (gs2c_auction_flip answer, c2gs_auction_flip question) => answer.page == question.page,
        (gs2c_get_active_award answer, c2gs_get_active_award claim) => (answer.id, answer.order) == (claim.id, claim.order),
        (gs2c_bag_items answer, c2gs_bag_sort sort) => answer.type == sort.type,
        (gs2c_mail_op answer, c2gs_mail_op mail) => answer.mail_id == mail.mail_id,
        (gs2c_complete_task answer, c2gs_complete_task task) => answer.task_data_id == task.task_data_id,
        _ => true,
    };

    public static bool Exclude(IMessage request, IMessage other)
    {
        int kind = KindOf(request), otherKind = KindOf(other);
        return Array.Exists(s_exclusive, row => row.Contains(kind) && row.Contains(otherKind)) || AreSame(request, other);
    }

    public static bool AreSame(IMessage request, IMessage other)
    {
        if (request.MessageId != other.MessageId)
            return false;
        WireWriter first = new(), second = new();
        request.WriteTo(ref first);
        other.WriteTo(ref second);
        bool areSame = first.Written.SequenceEqual(second.Written);
        first.Dispose();
        second.Dispose();
        return areSame;
    }

    static int KindOf(NpcOperation operation) => -(int)operation;

    static bool IsProperty(IMessage reply, Property_Type type) =>
        reply is gs2c_player_single_property property && property.type == (int)type;
    static bool IsResult(IMessage reply, params ReadOnlySpan<NpcResult> results) =>
        reply is gs2c_zhuan_sheng answer && results.Contains((NpcResult)answer.ret_code);
    static bool IsValue(IMessage reply, NpcValue value) => IsResult(reply, NpcResult.Value) && ((gs2c_zhuan_sheng)reply).type == (int)value;
    static bool IsBag(IMessage reply) => reply is gs2c_item_change or gs2c_bag_add_item or gs2c_bag_delete_items;
    static bool IsGoods(IMessage reply) => IsBag(reply) || reply is gs2c_money_changed;
    static bool IsWorn(IMessage reply) => reply is gs2c_sync_equip_event;

    static bool IsJourney(IMessage reply) =>
        reply is gs2c_pre_changemap_at_transport { ret: not 0 } or gs2c_pre_transfer_shoes or gs2c_pre_enter_copy_map
        or gs2c_pre_transport_by_npc or gs2c_pre_leave_copy_map or gs2c_pre_enter_map_activity;
}
