namespace Movra.Game;

// Loads the mails of each tab.
public partial class ZubEmailController
{
    private readonly Dictionary<int, JsonTree> m_mails = [];

    /// <param name="cb">Called with the mails of the tab, by id.</param>
    /// <param name="useNew">Whether to ask the server even if the mails are already loaded.</param>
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
