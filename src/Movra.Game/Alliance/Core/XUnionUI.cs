namespace Movra.Game;

/// <summary>
/// Base class of the alliance's screens. It can close a screen when the player joins or leaves an alliance, and draws
/// the parts that several screens share.
/// </summary>
public abstract class XUnionUI : ActorScreen
{
    private const int MemberLeftType = 3;

    private string? m_notice;

    /// <summary>
    /// Whether the player takes part in the ancient realm or the war between kingdoms, and therefore can't found or
    /// leave an alliance.
    /// </summary>
    protected static bool IsInCrossServerEvent =>
        World.GetCurAncientActivityState() > 0 || Player.GetCrossWarController().IsJoinCrossWar(false);

    /// <summary>Whether the screen closes when the player is no longer a member of an alliance.</summary>
    protected virtual bool IsForMembers => false;

    /// <summary>Whether the screen closes when the player becomes a member of an alliance.</summary>
    protected virtual bool IsForOutsiders => false;

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        m_notice = null;
    }

    protected static void Close(params ReadOnlySpan<string> screens)
    {
        foreach (var screen in screens)
            UIMgr.instance.CloseUI(screen);
    }

    protected static void ReloadAllianceScreen() =>
        UIMgr.instance.OnEvent(UIStrongestUnion.Screen, "UpdataMessageInfo", new JsonTree());

    protected static void ShowLord(string uidk)
    {
        if (uidk == Lord.uidk)
            UIFunctionButton.OpenWindow("LORD", null);
        else
            UIViewLordInfo.Show(uidk);
    }

    protected static void WriteMailTo(string name, string uidk) =>
        UIStrongestUnionWriteEmail.Show("private", name, uidk, "");

    protected static void WriteMailToAll() => UIStrongestUnionWriteEmail.Show("public", "", "", "mail_function_171");

    /// <summary>
    /// Reloads the open screen after members have joined, left or changed the alliance, and after a lost connection.
    /// Several changes at once cause one reload.
    /// </summary>
    protected void ReloadOnMemberChange(Action reload)
    {
        Listen(ZubUnionController.UnionChanged, () => RedrawSoon(reload));
        OnResync(reload);
    }

    /// <summary>Redraws the open screen after the alliance's buildings have been reloaded.</summary>
    protected void RedrawOnBuildingChange(Action redraw) => Listen(ZubUnionController.BuildingsChanged, redraw);

    /// <summary>Closes the open screen when the member that it shows leaves the alliance.</summary>
    protected void CloseIfMemberLeaves(Func<string> member) =>
        Player.Need<ZubMsgDispatch>().RegisterHandler(ZubMsgNo.ACK_GROUP_MEMBERS_SYNC, this, e =>
        {
            if (IsActive() && e.ps.GetInt("type") == MemberLeftType && e.ps.GetString("memberData.uid") == member())
                CloseUI();
        });

    protected static void SetBar(SceneObject parent, string name, long done, long max)
    {
        parent.GetWidget<ProgressBar>(name).Value = (float)done / Math.Max(1, max);
        parent.SetText(name, NumberFormat.Fraction(done, max));
    }

    /// <summary>
    /// Draws a rank into the template part "unionplace": a medal for the first three, otherwise the number.
    /// </summary>
    protected static void SetRank(SceneObject line, int rank)
    {
        line.SetSprite("RankNoIcon", rank switch { 1 => "1st", 2 => "2nd", 3 => "3rd", _ => "null" });
        line.SetText("RankNoLabel", rank > 3 ? $"{rank}" : "");
    }

    /// <summary>Shows the flag of a country, or hides the sprite if the code is empty.</summary>
    protected static void SetFlag(SceneObject parent, string name, string code)
    {
        parent.SetActive(name, code != "");
        if (code != "")
            parent.SetSprite(name, "flag_" + code);
    }

    protected static void SetJoinButton(SceneObject parent, bool needsApproval, bool hasApplied = false)
    {
        var button = parent.GetWidget<Button>("JoinBtn");
        button.SetButtonSpriteName(needsApproval ? "btn_chengse" : "btn_lvse");
        button.SetTextKey(!needsApproval ? "word_join" : hasApplied ? "word_withdraw" : "word_apply");
    }

    /// <summary>Switches a label between a player's text and its translation.</summary>
    protected static void ToggleTranslation(Label label, string text)
    {
        if (label.Text != Markup.Escape(text))
            label.Text = Markup.Escape(text);
        else if (text != "")
            ZubUnionController.Translate(text, reply => label.Text = UnionTexts.Escaped(reply, "content"));
    }

    /// <summary>
    /// Draws a notice into the template part "unionnotice", with a button for the translation. An unchanged notice
    /// isn't redrawn, so that its translation stays visible.
    /// </summary>
    protected void SetNotice(string label, string text)
    {
        if (text != m_notice)
            SetText(label, m_notice = text);
        SetActive("NoNotice", text == "");
        SetActive("RefreshBtn", text != "");
    }

    /// <summary>Draws an alliance's name, crest, leader and size into the template part "unionhead".</summary>
    /// <param name="sign">The character before the kingdom's number, which is only shown for alliances of other
    /// kingdoms.</param>
    protected void SetHeader(JsonTree union, string sign = "#")
    {
        var header = xSubObject("UpInfo");
        var kingdomPrefix = UnionTexts.FormatKingdomPrefix(union, sign);
        header.SetSprite("UnionIcon", union.GetString("g_img", "null"));
        header.SetText("UnionName", union.IsEmpty ? "" : kingdomPrefix + UnionTexts.FormatTaggedName(union));
        header.SetText("LeaderName",
            union.IsEmpty
            ? "" : UnionTexts.Format("clan_function_2", kingdomPrefix + UnionTexts.Escaped(union, "cu_name")));
        header.SetText("Power", UnionTexts.FormatAmount(union, "g_sword"));
        header.SetText("MemberNum", UnionTexts.FormatMemberCount(union));
        header.SetText("langLbl", UnionTexts.GetLanguageName(union.GetString("lang")));
        SetFlag(header, "flag", union.GetString("country_code"));
        header.OnTap("flag", () => UITip.ShowTextTip(Text("flag_" + union.GetString("country_code"))));
    }

    protected override void OnStart()
    {
        base.OnStart();
        if (IsForMembers)
            Listen("OnRemoveGroup", CloseUI);
        if (IsForOutsiders)
            RedrawOn(() =>
            {
                if (Union.isJoinUnion)
                    CloseUI();
            }, "group.gid");
    }
}
