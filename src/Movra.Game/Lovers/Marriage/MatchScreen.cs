namespace Movra.Game;

/// <summary>
/// Base of the dialogs that lead to a marriage: lists of other lords' knights, and the choice of the gift.
/// </summary>
public abstract class MatchScreen : LoverScreen
{
    private const int PartnersPerSkill = 2;

    /// <summary>Asks first when the skill of that knight might not count.</summary>
    protected static void ConfirmMatch(JsonTree partner, StdCallbackFunc goOn)
    {
        if (Lovers.HasMoreSameAttrPartner(partner, PartnersPerSkill))
            UIMgr.instance.ShowOKCancelCloseMessageBox("msg_marriage_children", goOn, null);
        else
            goOn();
    }

    protected void FillMatches(JsonTree reply, Action<SceneObject, JsonTree> wire)
    {
        var matches = reply.GetSubJsonTreeList("MarriageList");
        SetActive("noProposeLab", matches.Count == 0);
        xWidget<XList>("list").Fill(matches, (row, knight) =>
        {
            PaintChild(row, knight);
            row.SetText("childName", NameValue("marriage_30", Escaped(knight, "OffspringName")));
            row.SetText("lordName", NameValue("marriage_29", Escaped(knight, "parentName")));
            row.SetText("childEffect", LoverController.SkillText(knight, LoverController.SkillValue(knight)));
            wire(row, knight);
        });
    }
}
