/*
 * Draws the mount screen from the stored "Rideview" data and the config rows of the current tab,
 * normal or special. OnTab picks the selected mount, then UpdateUI redraws the list and hands the
 * selected row to UpdateMount and UpdatePrice, which fill in the details and tap handlers. Taps
 * send requests through the mount controller, which writes the results to the store, and that
 * change triggers the redraw.
 */
namespace Movra.Game;

/// <summary>
/// Shows the lord's mounts. The player can ride them, upgrade the normal mounts, and exchange items for special mounts.
/// </summary>
public class UIMount : LordScreen
{
    private const int GiftOfferSourceType = 8;

    /// <summary>
    /// A row key within the current tab's MountRows, so it must be chosen anew when the tab
    /// changes. The special tab also passes it to the controller as the mount id.
    /// </summary>
    private string selectMountId = "";

    private static ZubMountController Mounts => Player.GetZubMountController();
    private static int Grade => Store.GetInt("Rideview.grade");
    private UIToggleEx Tabs => xWidget<UIToggleEx>("Toggle");
    private bool IsNormal => Tabs.currentTab!.Name == ZubMountController.Normal;
    private JsonTree MountRows => ZubMountController.GetMounts(Tabs.currentTab!.Name);

    /// <summary>
    /// Opens the screen only from the reply, because GetMountView stores "Rideview.special" first
    /// and Owns reads it on the special tab.
    /// </summary>
    public static void Show() => Mounts.GetMountView(static reply => UIMgr.instance.ShowUI("MountUI", reply));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Tabs.SetTab(ZubMountController.Normal);
    }

    protected override void OnStart()
    {
        base.OnStart();
        Tabs.SetListener(OnTab);
        RedrawOn(UpdateUI, "Rideview", BagPath);
        RedrawOnRedPoints(UpdateUI, "lord.mount");
    }

    /// <summary>
    /// Normal mounts are owned by grade: at grade 2, those of grades 1 and 2. Special mounts are
    /// owned one by one, by key.
    /// </summary>
    private bool Owns(string key) =>
        IsNormal
            ? MountRows.GetInt(key + ".grade") <= Grade
            : Store.GetSubJsonTree("Rideview.special")?.ContainsKey(key) == true;

    private void OnTab()
    {
        var keys = MountRows.GetKeys();
        // Selects the last owned normal mount in row order, or the first row if none is owned or
        // the tab is special.
        selectMountId = (IsNormal ? keys.FindLast(Owns) : null) ?? keys[0];
        UpdateUI();
    }

    private void UpdateUI()
    {
        foreach (var tab in (ReadOnlySpan<string>)[ZubMountController.Normal, ZubMountController.Special])
            xSubObject("Toggle/" + tab).SetGuidePoint(RedPoints.IsNeedHandle("lord.mount." + tab));
        List("mounts").Fill(MountRows.SubTrees(), (cell, mount) =>
        {
            // Only the mount right after the current grade is open to selection: at grade 2, grade
            // 3 can be selected, while grade 4 just shows a message.
            var isLocked = IsNormal && mount.Row.GetInt("grade") > Grade + 1;
            cell.SetSprite("picture", "mount_" + mount.Row.GetString("name"));
            cell.GetWidget<Sprite>("picture").SetGrey(!Owns(mount.Key));
            cell.SetText("lbl", Owns(mount.Key) ? "" : Text(isLocked ? "word_locked" : "word_notActivated2"));
            cell.SetActive("selected", mount.Key == selectMountId);
            cell.SetListener(isLocked ? static () => ShowMessage("mount_tips8") : () =>
            {
                selectMountId = mount.Key;
                UpdateUI();
            });
        });
        UpdateMount(MountRows.SubTree(selectMountId), Owns(selectMountId));
    }

    private void UpdateMount(JsonTree row, bool isOwned)
    {
        var id = row.GetString("mount_id");
        var isRidden = row.GetString("mount_id") == Store.GetString("Rideview.on");
        var rideAction = isRidden
            ? ZubMountController.Dismount
            : IsNormal ? ZubMountController.RideNormal : ZubMountController.RideSpecial;
        xWidget<XModelPreviewer>("model").PreviewModel(row.GetString("res_path"), 0.86f, new Vector3(0, 65, 0), true,
            -0.95f, "");
        Object.SetTextKey("mountName", "mount_name_" + row.GetString("name"));
        SetText("tip", IsNormal && !isOwned ? Text("mount_tips3") : "");
        SetActive("btn", isOwned);
        Object.SetTextKey("btn", isRidden ? "word_rest" : "word_ride");
        xButton("btn").SetButtonSpriteName(isRidden ? "btn_lanse" : "btn_lvse");
        OnTap("btn", () => Mounts.UpgradeMountOn(id, row.GetString("grade"), rideAction, null));

        var hasBonus = IsNormal ? Grade >= 1 : isOwned;
        // False at the highest grade, where no row has the next one; the "max" label then replaces
        // the price.
        var canUpgrade = IsNormal && MountRows.SubTrees().Any(static mount => mount.Row.GetInt("grade") == Grade + 1);
        Object.SetTextKey("curArr", IsNormal && hasBonus ? "Maincity_108" : "word_additionalAttributes");
        // Normal bonuses are the total up to the current grade, whichever mount is selected. At
        // grade 0 the list previews grade 1 with a different prefix.
        List("curList").FillEffects(
            IsNormal ? ZubMountController.GetNormalMountCp(Math.Max(1, Grade)) : ZubMountController.GetSpecialMountCp(
                selectMountId),
            hasBonus ? "+" : "[8A8077]+");
        SetActive("next", canUpgrade && hasBonus);
        List("nextList").FillEffects(ZubMountController.GetNormalMountCp(Grade + 1), "[36A756]+");

        SetActive("max", IsNormal && !canUpgrade);
        SetActive("price", IsNormal ? canUpgrade : !isOwned);
        UpdatePrice(IsNormal ? ZubMountController.GetUpgradePrice(Grade) : row.SubTree("exchange"));
    }

    private void UpdatePrice(JsonTree price)
    {
        var panel = xSubObject("price");
        var item = price.GetKeys().FirstOrDefault("");
        var owned = Items.GetItemCount(item);
        var needed = price.GetInt(item);
        panel.Need("vb").ShowItem(item);
        panel.SetText("name", ItemTable.ItemName(item));
        panel.SetText("ownLbl", WidgetEx.FormatOwnedAndNeeded(owned, needed));
        panel.SetActive("add", owned < needed);
        panel.SetTextKey("upgradeBtn", IsNormal ? "word_upgrade" : "lord_mount_exchange");
        OnTap("price/add", GetMoreItems);
        OnTap("upgradeBtn", () =>
        {
            // The captured counts stay current because a bag change redraws the screen and
            // registers new handlers.
            if (owned < needed)
                ShowMessage("msg_code_202");
            else if (IsNormal)
                Mounts.UpgradeNormalMount(_ => OnTab());
            else
                Mounts.ExchangeSpecialMount(selectMountId, null);
        });

        void GetMoreItems()
        {
            if (IsNormal)
                UIBuyItems.ShowUI(item, needed - owned, null, default);
            else
                UIItemOutput.ShowSpecial(item, GiftOfferSourceType);
        }
    }
}
