namespace Movra.Game;

/// <summary>
/// Base class of the screens that lead to a marriage. They list other lords' knights or let the player select a gift.
/// </summary>
public abstract class MatchScreen : LoverScreen
{
    private const int PartnersPerSkill = 2;

    /// <summary>
    /// Continues with a marriage. Asks for confirmation first if the partner's skill might not count, because only the
    /// two best partners with the same skill do.
    /// </summary>
    protected static void ConfirmMatch(JsonTree partner, StdCallbackFunc confirmed)
    {
        if (Lovers.HasMoreSameAttrPartner(partner, PartnersPerSkill))
            UIMgr.instance.ShowOKCancelCloseMessageBox("msg_marriage_children", confirmed, null);
        else
            confirmed();
    }

    protected void FillMatches(JsonTree reply, Action<SceneObject, JsonTree> setupRow)
    {
        var matches = reply.GetSubJsonTreeList("MarriageList");
        SetActive("noProposeLab", matches.Count == 0);
        xWidget<XList>("list").Fill(matches, (row, knight) =>
        {
            ShowPortrait(row, knight);
            row.SetText("childName", NameValue("marriage_30", Escaped(knight, "OffspringName")));
            row.SetText("lordName", NameValue("marriage_29", Escaped(knight, "parentName")));
            row.SetText("childEffect", LoverController.FormatSkill(knight, LoverController.GetSkillPercent(knight)));
            setupRow(row, knight);
        });
    }
}
