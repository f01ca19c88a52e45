namespace Movra.Game;

/// <summary>
/// Base of the dialogs that lead to a marriage: lists of other lords' knights, and the choice of the gift.
/// </summary>
public abstract class MatchScreen : LoverScreen
{
    private const int PartnersASkill = 2;

    /// <summary>Asks first when the skill of that knight might not count.</summary>
    protected static void Consider(JsonTree partner, StdCallbackFunc goOn)
    {
        if (Lovers.HasMoreSameAttrPartner(partner, PartnersASkill))
            UIMgr.instance.ShowOKCancelCloseMessageBox("msg_marriage_children", goOn, null);
        else
            goOn();
    }

    protected void FillMatches(JsonTree reply, Action<SceneObject, JsonTree> wire)
    {
        var matches = reply.GetSubJsonTreeList("MarriageList");
        Reveal("noProposeLab", matches.Count == 0);
        Part<XList>("list").Fill(matches, (row, knight) =>
        {
            PaintChild(row, knight);
            row.Put("childName", Fact("marriage_30", Typed(knight, "OffspringName")));
            row.Put("lordName", Fact("marriage_29", Typed(knight, "parentName")));
            row.Put("childEffect", LoverController.SkillText(knight, LoverController.SkillValue(knight)));
            wire(row, knight);
        });
    }
}
