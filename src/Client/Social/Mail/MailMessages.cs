namespace Willowgate;

static class MailMessages
{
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
            case (int)MailResult.Deleted:
                MailManager.instance.DeleteMail(message.mail_id);
                UIEventManager.instance.OnEvent(UIEventEnum.MailDeleted, message.mail_id);
                break;
            case (int)MailResult.DeleteRefused:
                UIMessageNew.AddString("邮箱删除失败");
                break;
        }
    }
}
