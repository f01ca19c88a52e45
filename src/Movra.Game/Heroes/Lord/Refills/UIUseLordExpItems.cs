namespace Movra.Game;

/// <summary>Lists items that give the lord experience, and other ways to gain it.</summary>
public class UIUseLordExpItems : RefillScreen
{
    private const int MonsterSearchType = 4;

    public static void Show() => Open("UseLordExpItemsUI");

    protected override void DrawHeader() => xSubObject("LordExp").ShowExperience(Lord);

    protected override IEnumerable<RefillOption> GetOptions()
    {
        foreach (var item in Items.GetBagItemsByType((int)enItemType.LORD_EXP)
            .OrderBy(static item => item.GetInt("sort")))
            yield return CreateItemOption(item, static id => Items.bagUseItem(id, 0, null));
        yield return new("tb_mowu", Text("seven_panel_101"), Text("gain_lord_exp2"), SearchMonsters)
        {
            IsSprite = true, ButtonSprite = "btn_lanse", ButtonTextKey = "ship_function_4",
        };
        if (Lord.level == Lord.maxLv)
            yield break;
        yield return new("icon_huanglibao", Text("growth"), Text("gain_lord_exp3"), ShowPacks)
        {
            IsSprite = true, ButtonTextKey = "Watchtower_36",
        };
    }

    private static void ShowPacks() => UIStoredValueNew.Show("lord", "boss_tips11");

    private void SearchMonsters() =>
        GlobalManager.requestMgr.Request("GroupAction.getMapViewPos", new JsonTree(), (_, _, _, reply) =>
        {
            if (reply.GetObjectList("npc_ids").Count == 0)
            {
                ShowMessage("msg_refresh_monstre1", withIcon: true);
                return;
            }
            UIWorldMap.openSearchResByCloud(MonsterSearchType, 0, null, UIMgr.instance.ClosePanelUI);
        });
}
