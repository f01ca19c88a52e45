namespace Movra.Game;

/// <summary>The gift for a match of the market, or for a proposal to everybody.</summary>
public class UISelectMarriageItem : MatchGiftScreen
{
    private JsonTree? Match => Args.GetSubJsonTree("targetInfo");

    public static void Show(string id, JsonTree? targetInfo) =>
        Open("SelectMarriageItemUI", "id", id, "targetInfo", targetInfo);

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("okBtn", () => GiveGift(gift =>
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
