using Willowgate.PracticeServer;

namespace Willowgate.Tests.Social;

public sealed class MailTests : InGame
{
    const string Title = "UISocial/m_information/m_mailName", Count = "UISocial/countLab";

    static MailManager Box => MailManager.instance;

    void OpenMail(SampleRole role = SampleRole.Warrior)
    {
        Enter(role);
        Open<UISocial>();
    }

    [Fact]
    public void Mail_is_read_taken_and_deleted_and_the_next_role_has_none_of_it()
    {
        OpenMail();
        Assert.Equal(("6/48", "剿狼赏金"), (Read(Count), Read(Title)));
        Assert.False(Box.data[0].IsUnread);

        var coins = Helpers.playerData.m_coin;
        DoubleClick("UISocial/m_receive");
        Assert.Equal(coins + 8800, Helpers.playerData.m_coin);
        Assert.Single(Sent<c2gs_get_mail_items>());
        Assert.True(Sees("UISocial/m_delete") && !Sees("UISocial/m_receive"));

        Press("UISocial/deleteRead");
        Assert.Equal(["郊野狼患", "新打的兵甲"], Box.data.Select(mail => mail.data.title));
        Assert.Contains(Helpers.Language(10090080), Tips);

        Press("UISocial/新打的兵甲");
        Command("mail 60");
        Assert.Equal(("62/48", "新打的兵甲"), (Read(Count), Read(Title)));
        Wheel("UISocial/row#1", -5);
        Assert.True(Find("UISocial/list/scroll").Get<ScrollView>()!.Offset.Y > 0);

        ClearSent();
        Press("UISocial/m_button");
        Assert.Equal(31, Assert.Single(Sent<c2gs_get_mail_items>()).mail_ids.Count);
        Assert.Equal("0", Read("UISocial/unGetCount"));

        OpenMail(SampleRole.New);
        Assert.Equal("0/48", Read(Count));
        Assert.True(Sees("UISocial/暂无邮件") && !Sees("UISocial/m_information"));
    }

    [Fact]
    public void The_mail_button_opens_the_friends_chosen_last_unless_a_mail_is_new()
    {
        OpenMail(SampleRole.New);
        Press("UISocial/tabs/friend");
        Press("UISocial/close");
        MiniMapOtherFunction.EMaillButton();
        Wait(0.5);
        Assert.False(Sees(Count));
        Press("UISocial/close");
        Command("mail 1");
        MiniMapOtherFunction.EMaillButton();
        Wait(0.5);
        Assert.Equal("1/48", Read(Count));
    }

    [Fact]
    public void A_mail_that_was_read_as_it_came_leaves_no_reminder()
    {
        OpenMail(SampleRole.New);
        Command("mail 1");
        Press("UISocial/close");
        Assert.False(Sees("UIMain/reminders/Mail"));
        Command("mail 1");
        Assert.True(Sees("UIMain/reminders/Mail"));
    }

    [Fact]
    public void An_unread_mail_shows_only_when_the_server_has_opened_it()
    {
        OpenMail();
        Command($"silent {nameof(c2gs_mail_op)}");
        Press("UISocial/郊野狼患");
        Assert.False(Sees("UISocial/m_information"));
    }

    [Fact]
    public void A_mail_goes_when_its_time_is_over()
    {
        OpenMail();
        Press("UISocial/今夜柳下设宴");
        Command("day 6");
        Assert.False(Sees("UISocial/今夜柳下设宴"));
        Assert.Contains(Box.data, static mail => mail.data.title == "郊野狼患");
    }

    [Fact]
    public void A_refused_deletion_keeps_the_mail()
    {
        OpenMail();
        Press("UISocial/今夜柳下设宴");
        Command($"refuse {nameof(c2gs_mail_op)} 5");
        Press("UISocial/m_delete");
        Assert.Contains("邮箱删除失败", Tips);
        Assert.Equal("6/48", Read(Count));
    }

    [Fact]
    public void Repeated_and_odd_messages_double_nothing_and_no_body_is_logged()
    {
        OpenMail();
        var again = new gs2c_all_mails();
        again.mails.AddRange(Box.data.Select(mail => mail.data));
        var odd = new mail_info
        {
            id = 900, title = "[ff0000]甲", content = new string('密', 10_000), read_state = 2, items = { new mail_item { item_data_id = 987654, num = 1 } },
        };
        Push(again, new gs2c_mail_info(), new gs2c_mail_op { op_type = 4, mail_id = 901 });
        Push(new gs2c_mail_info { mail = odd }, new gs2c_mail_info { mail = odd });
        Press("UISocial/row#1");

        Assert.Equal("7/48", Read(Count));
        Assert.True(Find(Title).Get<Label>() is { Text: "[ff0000]甲", Markup: false });
        Assert.All(TakeErrors(), error => Assert.Contains("987654", error));
        Assert.DoesNotContain(Lines, line => line.Contains("密密"));
    }
}
