namespace Movra.Game;

/// <summary>
/// Lets the player select a knight and a gift, either to propose a marriage to another lord or to accept a proposal.
/// </summary>
public class UIChildProposeAccept : MarriageGiftScreen
{
    private const string ScreenName = "ChildProposeAcceptUI";

    private string childId = "";

    private JsonTree? Suitor => Args.GetSubJsonTree("childInfo");

    public static void Show(string uid) => Open(ScreenName, "type", 1, "uid", uid);

    public static void Show(JsonTree childInfo) => Open(ScreenName, "type", 2, "childInfo", childInfo);

    /// <summary>
    /// Opens the dialog for a proposal to a lord. If the player has no unmarried child, shows a message and returns
    /// false.
    /// </summary>
    public static bool ProposeTo(string uid)
    {
        var hasKnight = Lovers.GetNoMarriageChilds().Count > 0;
        if (hasKnight)
            Show(uid);
        else
            ShowMessage("marriage_38");
        return hasKnight;
    }

    public static void AcceptProposal(JsonTree suitor)
    {
        if (Lovers.GetNoMarriageChildsByQual(suitor).Count == 0)
            ShowMessage("marriage_39");
        else
            ConfirmMarriage(suitor, () => Show(suitor));
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("proposeBtn", () => SubmitGift(gift =>
        {
            if (Suitor is null)
            {
                Lovers.RequestPropose(childId, Args.GetString("uid"), gift);
                return;
            }
            Lovers.RequestMarriage(childId, Suitor.GetString("OffspringId"), gift);
            UIMgr.instance.CloseUI("LoverChildMarriageListUI");
        }));
    }

    protected override void Draw()
    {
        var list = xWidget<XList>("list");
        var knights = Suitor is null ? Lovers.GetNoMarriageChilds() : Lovers.GetNoMarriageChildsByQual(Suitor);
        SetText("proposeBtn", Text(Suitor is null ? "marriage_36" : "marriage_16"));
        list.Fill(knights, (slot, knight) =>
        {
            ShowPortrait(slot, knight);
            slot.SetText("lvBg", Escaped(knight, "OffspringName"));
            slot.SetListener(() => Select(knight));
        });
        Select(knights.FirstOrDefault(JsonTree.Empty));

        void Select(JsonTree knight)
        {
            childId = knight.GetString("OffspringId");
            foreach (var (slot, listed) in list.Zip(knights))
                slot.Object.SetActive("selected", listed == knight);
            SetText("descValLab", string.Join('\n', NameValue("word_name", Escaped(knight, "OffspringName")),
                NameValue("marriage_11", Text(knight.GetString("OffspringType"))),
                LoverController.GetChildSKillString(knight)));
            // The gift for an accepted proposal depends on the partner's rank.
            FillGifts(Suitor ?? knight);
        }
    }
}
