namespace Willowgate;

static class MailMessages
{
    /// Operations 1 to 3 are the mail's new state.
    const int Deleted = 4, DeleteRefused = 5;

    [MessageHandler]
    static void Processergs2c_all_mails(gs2c_all_mails message) => MailManager.instance.Init(message);

    [MessageHandler]
    static void Processergs2c_mail_info(gs2c_mail_info message)
    {
        MailManager.instance.Add(message);
        UIEventManager.instance.OnEvent(UIEventEnum.MailArrived);
    }

    [MessageHandler]
    static void Processergs2c_mail_op(gs2c_mail_op message)
    {
        switch (message.op_type)
        {
            case >= (int)Mail_State_Type.read and <= (int)Mail_State_Type.geted:
                MailManager.instance.SetOpenMail(message.mail_id, message.op_type);
                UIEventManager.instance.OnEvent(UIEventEnum.MailStateChanged, message.mail_id);
                break;
            case Deleted:
                MailManager.instance.DeleteMail(message.mail_id);
                UIEventManager.instance.OnEvent(UIEventEnum.MailDeleted, message.mail_id);
                break;
            case DeleteRefused:
                UIMessageNew.AddString("邮箱删除失败");
                break;
        }
    }
}
