/*
 * Adds buttons to the shared title list, so that the leader can appoint the chosen officer or
 * remove a holder. Show passes in the officer's id, which OnShow keeps in fuidk for Draw's button
 * handlers. Appoint and Remove test the cooldown, ask for confirmation where needed and send the
 * request, and both replies end in Finish.
 */
namespace Movra.Game;

/// <summary>Lets the leader give a title to one officer, or take a title away from its holder.</summary>
public class UIStrongestUnionOfficalTitles : XUnionTitlesUI
{
    private string fuidk = "";

    protected override List<string> TitleIds => Titles.GetKeys();

    public static void Show(string fuidk, string playerName) =>
        Open("StrongestUnionOfficalTitlesUI", "fuidk", fuidk, "playerName", playerName);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        fuidk = e.ps.GetString("fuidk");
        SetText("playerName", NameValue("word_chosen", UnionTexts.Escaped(e.ps, "playerName")));
    }

    protected override void OnStart()
    {
        base.OnStart();
        // Passes a function instead of the id, because fuidk changes when the screen is shown for
        // another officer.
        CloseIfMemberLeaves(() => fuidk);
    }

    protected override void Draw(SceneObject row, string id, JsonTree holder)
    {
        base.Draw(row, id, holder);
        var isHeld = holder.GetString("uidk") != "";
        row.SetActive("btn_remove", isHeld);
        row.SetActive("btn_appoint", !isHeld);
        row.GetWidget<Widget>("btn_appoint").SetGrey(!isHeld && holder.GetInt("e_t") > 0);
        row.OnTap("btn_appoint", () => Appoint(id));
        row.OnTap("btn_remove", () => Remove(id, holder.GetString("uidk")));
    }

    private bool IsOnCooldown(string id) => Holders.GetInt(id + ".e_t") > Now;

    /// <summary>
    /// Refuses while the wanted title is on cooldown. An officer who already holds a title needs a
    /// confirmation first, and its wording depends on whether that current title is on cooldown.
    /// </summary>
    private void Appoint(string id)
    {
        if (IsOnCooldown(id))
            UIMgr.instance.ShowMessageBox(Text("nominate_tips2"));
        else if (Holders.GetKeys().Find(other => Holders.GetString(other + ".uidk") == fuidk) is { } currentTitle)
            UIMgr.instance.ShowOKCancelCloseMessageBox(
                UnionTexts.Format(IsOnCooldown(currentTitle) ? "nominate_tips3" : "nominate_tips4",
                    GetTitleName(currentTitle), GetTitleName(id)),
                Send, null);
        else
            Send();

        void Send() => Union.ReqSetGroupTitle(fuidk, id, _ => Finish("mag_nominate_4"));
    }

    private void Remove(string id, string holderId)
    {
        if (IsOnCooldown(id))
            UIMgr.instance.ShowOKCancelCloseMessageBox("nominate_tips1", Send, null);
        else
            Send();

        void Send() => Union.ReqRemoveGroupTitle(holderId, id, _ => Finish("mag_nominate_3"));
    }

    /// <summary>
    /// Tells the member screen to request its data again, since the change affects it too, and
    /// closes this screen last.
    /// </summary>
    private void Finish(string message)
    {
        ShowMessage(message);
        UIMgr.instance.OnEvent(UIStrongestUnionMember.Screen, "UpdateRequest", new JsonTree());
        CloseUI();
    }
}
