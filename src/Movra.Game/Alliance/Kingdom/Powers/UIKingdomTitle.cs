/*
 * Show loads the titles of one kingdom and opens the screen with them; in edit mode, a king abroad
 * gets his home kingdom instead. UpdateUI draws the headline and one row for each title in the
 * rule table, and DrawTitle looks up the holder in the server's view. Granting or revoking goes
 * through WorldController, and the reply becomes the new view, so the holders shown come from the
 * server.
 */
namespace Movra.Game;

/// <summary>The titles of a kingdom with their effects and holders; the king grants and revokes them.</summary>
public class UIKingdomTitle : KingScreen
{
    public static void Show(int k, bool isEdit, string uid)
    {
        var kingdom = isEdit ? GetRuledKingdom(k) : k;
        World.GetKingdomTitleView(kingdom,
            view => Open("KingdomTitleUI", "k", kingdom, "isEdit", isEdit, "uid", uid, "view", view));
    }

    public override void UpdateUI()
    {
        var king = KingdomData.SubTree($"titles.{King}");
        SetText("headline", Text("teleport_function_39", $"#{Kingdom}"));
        SetText("label_time_des", king.IsEmpty ? Text("kingdom_no_king") : Text("kingdom_ruled_by", FormatName(king)));
        List("list").Fill(Table("kelda_rule").GetIntList("kingdom_titles"), DrawTitle);
    }

    protected override void RequestKingdomData(UIEventCallback cb) => World.GetKingdomTitleView(Kingdom, cb);

    private void DrawTitle(SceneObject row, int title)
    {
        var holder = KingdomData.SubTree($"titles.{title}");
        // One effect entry with judge 1 is enough to give all the effects of the title the first
        // colour.
        var isHonour = Table("kelda_kingdom_title", title).SubTrees()
            .Any(static entry => entry.Row.GetInt("judge") == 1);
        row.Name = $"{title}";
        row.SetSprite("icon", $"kingdom_title_{title}");
        row.SetTextKey("name", $"kingdom_title_{title}");
        row.SetText("effects", $"[{(isHonour ? "6CD14F" : "EF7865")}]{TitleController.GetTitleEffectDes(title)}[-]");
        row.SetText("holder", holder.IsEmpty ? Text("kingdom_title_vacant") : FormatName(holder));
        row.SetActive("face", !holder.IsEmpty);
        if (!holder.IsEmpty)
        {
            DrawPortrait(row, holder);
            row.OnTap("face", () => UIViewLordInfo.Show(holder.GetString("uid")));
        }
        row.SetActive("btn", IsKing && title != King);
        // The king's own title can't be granted or revoked here, and other players get no action
        // at all.
        if (!IsKing || title == King)
            return;
        // A vacant title can be granted. With a recipient selected, a title held by someone else
        // can be granted to him, and his own can be revoked. With none selected, a held title can
        // only be revoked.
        if (holder.IsEmpty || (RecipientId != "" && RecipientId != holder.GetString("uid")))
            row.ShowActionButton("btn", "btn_lvse", Text("kingdom_grant"), () => Grant(title));
        else
            row.ShowActionButton("btn", "btn_lanse", Text("kingdom_revoke"), () =>
                World.CancelKingdomTitle(title, CreateReplyHandler(null)));
    }

    /// <summary>
    /// Grants the title to the selected player. If none is selected, the king chooses a member of his alliance.
    /// </summary>
    private void Grant(int title)
    {
        if (RecipientId != "")
            World.GiveKingdomTitle(RecipientId, title, CreateReplyHandler("clan_power30"));
        else if (PlayerInfo.gid == "")
            ShowMessage("kingdom_pick_castle");
        else
            UIStrongestUnionMember.Show(UIStrongestUnionMember.KingdomTitle, PlayerInfo.gid, title,
                CreateReplyHandler(null));
    }
}
