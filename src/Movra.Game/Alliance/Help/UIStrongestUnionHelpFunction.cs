/*
 * Show fetches the alliance record, sets the mail counts from the same reply and opens the screen
 * with the record. The record is kept for its "gid", which the member list needs in the three
 * modes that start with choosing an ally. The help badge follows the mail counts.
 */
namespace Movra.Game;

/// <summary>Offers the four ways to help another member of the alliance.</summary>
public class UIStrongestUnionHelpFunction : XUnionUI
{
    private JsonTree m_record = [];

    protected override bool IsForMembers => true;

    public static void Show() => Union.GetMyUnionInfo(static reply =>
    {
        Mail.SetTipNumDic(reply.GetSubJsonTree("tipNum") ?? JsonTree.Empty);
        UIMgr.instance.ShowUI("StrongestUnionHelpFunctionUI", reply.GetSubJsonTree("group") ?? []);
    });

    /// <summary>Binds the buttons of the template part "unionhelps".</summary>
    internal static void BindHelpButtons(SceneObject screen, Func<JsonTree> record)
    {
        // Opens the list even if there are no requests.
        screen.OnTap("SpeedHelp", static () => UIStrongestUnionHelp.Show(checkCount: false));
        screen.OnTap("ResourcesTransport", () => ChooseAlly(UIStrongestUnionMember.Transport));
        screen.OnTap("SupportAlly", () => ChooseAlly(UIStrongestUnionMember.Support));
        screen.OnTap("Garrison", () => ChooseAlly(UIStrongestUnionMember.Garrison));

        // The record is read at the tap, not at binding, so a record that OnShow stores later is
        // used.
        void ChooseAlly(string mode) => UIStrongestUnionMember.Show(mode, record().GetString("gid"));
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        m_record = e.ps;
        // Show passes an empty tree if the reply has no "group", so there is no alliance to work
        // with.
        if (m_record.IsEmpty)
            CloseUI();
        else
            UpdateRed();
    }

    protected override void OnStart()
    {
        base.OnStart();
        BindHelpButtons(Object, () => m_record);
        Listen("update_union_mail_num", UpdateRed);
    }

    private void UpdateRed() => xSubObject("SpeedHelp").SetGuideCount(Mail.GetMailRedNumByType(UnionRedPoint.Help));
}
