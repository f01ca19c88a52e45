/*
 * Collects the soldiers, and optionally the lord, to send into hiding for the time id that Show
 * received. Draw fills the choice list, whose change callback is UpdateSoldier; that enforces the
 * limit and otherwise passes on to ShowTotals. The limit lives in the screen's arguments, so every
 * calculation reads the same value and a change of building level has to rewrite it there.
 * HideTroops sends the final choice and closes the screen once the request calls back.
 */
namespace Movra.Game;

/// <summary>Lets the player select which troops hide in the refuge.</summary>
public class UISelectRefugeSoldier : TroopScreen
{
    private const int HiddenLordState = 3;

    private int soldierLimit => Args.GetInt("soldierLimit");

    private XTroopChoice Choice => xWidget<XTroopChoice>("Choice");

    private XCheckBox LordBox => xWidget<XCheckBox>("XCheckbox");

    public static void Show(string time_id, int soldierLimit) =>
        UIMgr.instance.ShowUI("SelectRefugeSoldierUI",
            JsonTree.Create("time_id", time_id, "soldierLimit", soldierLimit));

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(() => Choice.RefillKeepingSelection(ShowSoldiers), "soldier_list");
        RedrawOn(() =>
        {
            // The stored limit dates from the opening of the screen. It is replaced before the
            // refill because ShowSoldiers and ShowTotals read it through soldierLimit.
            Args["soldierLimit"] = UIRefugeBuildingInfo.MaxSoldiers;
            Choice.RefillKeepingSelection(ShowSoldiers);
        }, BuildingsPath + ".1.build_lv");
        RedrawOn(UpdateLordIfChanged, "lord");
        OnTap("SelectBtn", () => Choice.ChooseAll(Choice.TotalChosen == 0));
        OnTap("BattleBtn", HideTroops);
    }

    protected override void Draw()
    {
        ShowSoldiers();
        UpdateLordState();
    }

    private void ShowSoldiers()
    {
        Choice.Fill(TroopTable.GetCounts(City.SoldierList, "curnum"), UpdateSoldier, null);
        SetActive("NullSolderTip", Choice.IsEmpty);
        SetText("SelectSoldierLimit", $"/{soldierLimit:N0}");
        ShowTotals();
    }

    /// <summary>
    /// Takes the whole excess from the kind that was just changed. With a limit of 1,000, a total
    /// of 1,200 and 500 of this kind, the excess is 200 and this kind is set to 300.
    /// </summary>
    private void UpdateSoldier(string id)
    {
        if (Choice.TotalChosen - soldierLimit is > 0 and var excess)
            Choice.Choose(id, Choice.Chosen.GetInt(id) - excess);
        else
            ShowTotals();
    }

    private void ShowTotals()
    {
        var chosen = Choice.Chosen;
        Choice.SetRemainingTotal(soldierLimit - Choice.TotalChosen);
        SetText("SelectSoldierTotal", Choice.TotalChosen);
        // The cast comes before the multiplication so that large armies don't overflow int:
        // 100,000 soldiers of weight 30,000 already give 3 billion.
        SetText("SoldierWeightTotal",
            chosen.Keys.Sum(id => (long)chosen.GetInt(id) * TroopTable.Row(id).GetInt("weight")));
        xButton("SelectBtn").SetTextKey(Choice.TotalChosen > 0 ? "teleport_function_67" : "teleport_function_58");
    }

    private void UpdateLordState()
    {
        var isAvailable = Lord.stateIcon.Length == 0;
        xWidget<Picture>("Head").Image = Lord.lordAvatar;
        SetActive("State", !isAvailable);
        if (!isAvailable)
            xWidget<Sprite>("State").SetSpriteName(Lord.stateIcon);
        LordBox.Init(isAvailable);
        LordBox.SetDisable(!isAvailable);
    }

    /// <summary>
    /// Updates the lord's checkbox if the lord has become available or unavailable. Otherwise keeps the player's
    /// choice.
    /// </summary>
    private void UpdateLordIfChanged()
    {
        // The comparison with 0 binds first, so this compares the box's disabled state with
        // whether the lord has a state icon. Calling Init on every event would overwrite the
        // player's tick.
        if (LordBox.disable != Lord.stateIcon.Length > 0)
            UpdateLordState();
    }

    private void HideTroops()
    {
        if (Choice.TotalChosen < 1)
        {
            ShowMessage("teleport_function_64");
            return;
        }
        var soldiers = Choice.Chosen;
        // Kinds whose count is back at 0 are dropped, so the request names only soldiers that
        // really go.
        foreach (var id in soldiers.GetKeys().Where(id => soldiers.GetInt(id) == 0))
            soldiers.Remove(id);
        City.SoldierSetRefuge(Args.GetString("time_id"),
            JsonTree.Create("lord", LordBox.isCheck ? HiddenLordState : 0, "soldier", soldiers), _ =>
            {
                ShowMessage("Maincity_83");
                Refresh("CastleBuildingIncreaseUI");
                City.GetUserSoldider(null);
                CloseUI();
            });
    }
}
