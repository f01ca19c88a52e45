namespace Movra.Game;

/// <summary>
/// Lets the player select a gift, either for a partner from the marriage market or for a proposal to all lords.
/// </summary>
public class UISelectMarriageItem : MarriageGiftScreen
{
    private JsonTree? Match => Args.GetSubJsonTree("targetInfo");

    public static void Show(string id, JsonTree? targetInfo) =>
        Open("SelectMarriageItemUI", "id", id, "targetInfo", targetInfo);

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("okBtn", () => SubmitGift(gift =>
        {
            if (Match is null)
                Lovers.RequestWholePropose(ShownId, gift);
            else
                Lovers.RequestMarriage(ShownId, Match.GetString("OffspringId"), gift);
            UIMgr.instance.CloseUI("LoverChildProposeListUI");
        }));
    }

    protected override void Draw()
    {
        SetText("title", Text(Match is null ? "marriage_15" : "marriage_16"));
        SetText("okBtn", Text(Match is null ? "marriage_36" : "marriage_16"));
        FillGifts(Match ?? Lovers.Child(ShownId));
    }
}
