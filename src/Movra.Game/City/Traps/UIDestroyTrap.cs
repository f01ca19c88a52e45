/*
 * Lets the player pick a number of traps of one type and destroys them, taking intact or damaged
 * ones depending on the type argument. The stock in the store sets the selector's maximum. After
 * the reply the screen closes and tells the matching trap screen to update itself.
 */
namespace Movra.Game;

/// <summary>Lets the player destroy traps to make room for others.</summary>
public class UIDestroyTrap : TroopScreen
{
    public const int Ready = 1, Damaged = 2;

    private XNumSelectProcessBar m_countSelector = null!;

    private string trap_id => Args.GetString("trap_id");

    private bool IsDamaged => Args.GetInt("type") == Damaged;

    public static void Show(string trap_id, string trap_num, int type) =>
        UIMgr.instance.ShowUI("DestroyTrapUI", JsonTree.Create("trap_id", trap_id, "trap_num", trap_num, "type", type));

    protected override void OnStart()
    {
        base.OnStart();
        m_countSelector = Object.SetUpCountSelector();
        // The maximum has to follow the store, because a repair that completes meanwhile moves
        // traps from hurt to sum.
        RedrawOn(() => m_countSelector.SetMax(
            Store.GetInt($"wall_data.traps_list.{trap_id}.{(IsDamaged ? "hurt" : "sum")}")), "wall_data");
        OnTap("DestroyTrapBtn", () => DestroyTraps(m_countSelector.curNum));
    }

    protected override void Draw()
    {
        SetText("trapName", Text("arms_name_" + trap_id));
        xWidget<Sprite>("trapIcon").SetSpriteName("H" + trap_id);
        m_countSelector.SetNum(Args.GetInt("trap_num"), XNumSelectProcessBar.NumDisplayFormat.Num, ShowCount);
        ShowCount();
    }

    private void ShowCount() =>
        SetText("count",
            NameValue("word_number", NumberFormat.Fraction(m_countSelector.curNum, m_countSelector.maxNum)));

    private void DestroyTraps(int count)
    {
        if (count < 1)
            ShowMessage("guild_inputNumber");
        else if (IsDamaged)
            City.DelRepairTraps(count, trap_id, _ => CloseAndRefresh("TrapRepairUI", null));
        else
            City.DelTraps(count, trap_id,
                _ => CloseAndRefresh("TrapWorkShopUI", JsonTree.Create("trap_id", trap_id, "del_num", count)));
    }

    /// <summary>
    /// The opener's UpdateUI gets the destroyed argument: a tree makes UITrapWorkShop reset its
    /// count to 1, while UITrapRepair takes no argument and is sent null.
    /// </summary>
    private void CloseAndRefresh(string opener, JsonTree? destroyed)
    {
        CloseUI();
        UIMgr.instance.OnEvent(opener, "UpdateUI", destroyed);
        Refresh("CityDefenseWallUI");
    }
}
