/*
 * Shows the wall's durability, fire and repair countdown, and passes on the player's taps to
 * repair, speed up, buy durability or put out the fire. Draw paints twice: at once from the stored
 * wall data, then again when the server's reply to UpdateUI reaches UpdateInfo. UpdateInfo also
 * hands UpdateUI to the fire and repair timers as their callback, so the state that follows a
 * countdown comes from the server.
 */
namespace Movra.Game;

/// <summary>Lets the player repair the wall and put out its fire.</summary>
public class UICastleWallRepair : WallScreen
{
    private const string FireSand = "FIRE_SAND";

    private static int RepairEndTime => WallInfo.GetInt("repair_time");

    public static void Show(string build_idu) =>
        UIMgr.instance.ShowUI("CastleWallRepairUI", JsonTree.Create("build_idu", build_idu));

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("UseItemBtn", () => OfferSpeedUp(
            enItemType.WALL_REPAIR_UP, RepairEndTime, BuildingEffect.GetInt("service_cd"), m_build_idu,
            (item, count) => City.AccelWallRepair(item, count, m_build_idu, (int)enItemType.WALL_REPAIR_UP,
                WhileOpen(_ => UpdateUI())),
            includesGeneral: false));
        OnTap("AddBtn",
            () => UIUseResourceItems.ShowUI(enItemType.WALL_HP, BuildingEffect.GetInt("wall_durability"), null));
        OnTap("FireBtn", static () => UIResetLordGenius.Show(FireSand, FireSand, null));
        OnTap("RepairBtn", () => City.WallRepqir(WhileOpen(_ => UpdateUI())));
    }

    protected override void Draw()
    {
        UpdateInfo();
        UpdateUI();
    }

    protected override void UpdateInfo()
    {
        // A burning wall counts as needing repair even while its durability is still full.
        var needsRepair = IsBurning || IsDamaged;
        var repairSeconds = RepairEndTime - Now;
        var fireSeconds = City.WallFireSecondsLeft;
        ShowDurability();
        SetActive("AddBtn", needsRepair);
        SetActive("FireState", IsBurning);
        SetActive("RepairState", needsRepair);
        // Countdown and button exclude each other: an end time 40 seconds ahead shows the
        // countdown, while a missing or past one shows the button.
        SetActive("RepairSp", repairSeconds > 0);
        SetActive("RepairBtn", repairSeconds <= 0);
        SetText("RepairNum", $"{Text("castleWall_tips4")}[09AC01]{BuildingEffect.GetInt("durability"):N0}[-]");
        // Fire takes precedence, so a wall that is both burning and damaged gets only the fire
        // text.
        SetText("StateTip", Text(IsBurning ? "Rampart_64" : IsDamaged ? "Rampart_63" : "castleWall_tips1"));
        if (IsBurning)
            xSubObject("FireState")
                .StartTimer(fireSeconds, BuildingEffect.GetInt("burning_time"), UpdateUI, empties: true);
        if (needsRepair && repairSeconds > 0)
            xSubObject("RepairSp").StartTimer(repairSeconds, BuildingEffect.GetInt("service_cd"), UpdateUI);
    }
}
