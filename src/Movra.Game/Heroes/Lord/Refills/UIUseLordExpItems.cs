namespace Movra.Game;

/// <summary>Items of experience for the lord, and where else he gains it.</summary>
public class UIUseLordExpItems : RefillScreen
{
    private const int MonsterSearch = 4;

    public static void Show() => Open("UseLordExpItemsUI");

    protected override void DrawHead() => xSubObject("LordExp").ShowExperience(Lord);

    protected override IEnumerable<Offer> Offers()
    {
        foreach (var item in Items.GetBagItemsByType((int)enItemType.LORD_EXP)
            .OrderBy(static item => item.GetInt("sort")))
            yield return OfferOf(item, static id => Items.bagUseItem(id, 0, null));
        yield return new("tb_mowu", Text("seven_panel_101"), Text("gain_lord_exp2"), Hunt)
        {
            IsSprite = true, Button = "btn_lanse", Verb = "ship_function_4",
        };
        if (Lord.level == Lord.maxLv)
            yield break;
        yield return new("icon_huanglibao", Text("growth"), Text("gain_lord_exp3"), OfferPack)
        {
            IsSprite = true, Verb = "Watchtower_36",
        };
    }

    private static void OfferPack() => UIStoredValueNew.Show("lord", "boss_tips11");

    private void Hunt() =>
        GlobalManager.requestMgr.Request("GroupAction.getMapViewPos", new JsonTree(), (_, _, _, reply) =>
        {
            if (reply.GetObjectList("npc_ids").Count == 0)
            {
                ShowMessage("msg_refresh_monstre1", withIcon: true);
                return;
            }
            UIWorldMap.openSearchResByCloud(MonsterSearch, 0, null, () =>
            {
                UIMgr.instance.CloseUI("LordInfoUI");
                UIMgr.instance.CloseUI("LordNewUI");
                CloseUI();
            });
        });
}
