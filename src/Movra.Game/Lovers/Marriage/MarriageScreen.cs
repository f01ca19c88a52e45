namespace Movra.Game;

/// <summary>
/// Base class of the screens that lead to a marriage. They list other lords' knights or let the player select a gift.
/// </summary>
public abstract class MarriageScreen : LoverScreen
{
    private const int PartnersPerSkill = 2;

    /// <summary>
    /// Continues with a marriage. If the player's knights already have two partners with the same skill, asks for
    /// confirmation first, because only the two strongest partners with a skill give a bonus.
    /// </summary>
    protected static void ConfirmMarriage(JsonTree partner, StdCallbackFunc onConfirmed)
    {
        if (Lovers.HasMoreSameAttrPartner(partner, PartnersPerSkill))
            UIMgr.instance.ShowOKCancelCloseMessageBox("msg_marriage_children", onConfirmed, null);
        else
            onConfirmed();
    }

    protected void FillPartners(JsonTree reply, Action<SceneObject, JsonTree> setupRow)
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
