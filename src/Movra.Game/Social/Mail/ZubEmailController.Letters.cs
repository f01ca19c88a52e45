namespace Movra.Game;

// The mails of the tabs.
public partial class ZubEmailController
{
    private readonly Dictionary<int, JsonTree> m_mails = [];

    /// <param name="cb">Gets the mails of a tab by their ids.</param>
    /// <param name="useNew">Asks the server even when they are known.</param>
    public void GetMailTypeAllData(int type, UIEventCallback cb, bool useNew)
    {
        if (!useNew && m_mails.GetValueOrDefault(type) is { IsEmpty: false } known)
        {
            cb(known);
            return;
        }
        GlobalManager.requestMgr.Request("MailAction.getMailInfo", JsonTree.Create("type", type), (_, _, _, reply) =>
        {
            var mails = m_mails[type] = [];
            foreach (var mail in reply.GetSubJsonTreeList("mail_list"))
                mails[mail.GetString("mailId")] = mail;
            cb(mails);
        }, showLoading: false);
    }
}
