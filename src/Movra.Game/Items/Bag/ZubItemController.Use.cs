namespace Movra.Game;

// Uses an item from the bag. The effect depends on the item's type.
public partial class ZubItemController
{
    private static readonly UIEventCallback s_ignoreReply = static _ => { };

    /// <param name="needNum">For energy items, the amount of energy that the player wants to reach. Other items ignore
    /// it.</param>
    /// <param name="cb">Called with the reply for resource items, energy items and some boxes. Other items ignore
    /// it.</param>
    public void bagUseItem(string item_id, int needNum, UIEventCallback? cb) =>
        bagUseItem(GetItemFormBag(item_id, true), needNum, cb);

    /// <param name="itemData">An entry returned by <see cref="GetItemFormBag"/>.</param>
    public void bagUseItem(JsonTree? itemData, int needNum, UIEventCallback? cb)
    {
        if (itemData is null)
            return;
        var (id, count) = (itemData.GetString("id"), itemData.GetInt("count"));
        switch ((enItemType)itemData.GetInt("type"))
        {
            case enItemType.RES_UP or (>= enItemType.GOLD_RES and <= enItemType.RICE_RES) or enItemType.CRYSTAL_BOX or enItemType.EQ_BOX
                or enItemType.UNITY_BOX or enItemType.ANCIENT_BOX or enItemType.HOLY_WATER:
                if (count < 2)
                    UseItems(id, 1, cb);
                else
                    UIUseItems.ShowUI(id, count, 0, true, cb);
                break;
            case enItemType.VIP_ACTIVATION:
                ChooseCountAndUse(id, count, num => ActivateVip(num, id, 0, false, ShowUsedMessage));
                break;
            case enItemType.VIP_SCORE:
                ChooseCountAndUse(id, Math.Min(count, CountVipItemsToMaxLevel(itemData.GetInt("effect.vip_score"))),
                    num => AddVipPoint(num, id, 0, false, ShowUsedMessage));
                break;
            case enItemType.MIT_EQUIP_PACK or enItemType.MIT_RANDOM_PACK or enItemType.GEM_BOX_RANDOM or enItemType.SOLDIER_BOX
                or enItemType.FIXED_REWARD_BOX or enItemType.MOUNTS_RANDOM_BOX3 or enItemType.MOUNTS_RANDOM_BOX4 or enItemType.HEP_GJ_TIME
                or enItemType.M_GJ_TIME or enItemType.H_D_GJ_TIME or enItemType.SOULSTONE_BOX or enItemType.D_BOX:
                ChooseCountAndUse(id, count, num => Openbag(num, id, s_ignoreReply));
                break;
            case enItemType.MILITARY_BOX or enItemType.LORE_EQ_BOX or enItemType.HERO_UP_STONE_BOX:
                UIUseItems.ShowUI(id, count, 1, true, s_ignoreReply);
                break;
            case enItemType.KINGDOM_COLLECT_QUICKEN or enItemType.KINGDOM_BUFF_SHIELD or enItemType.WEIGHT_UP
                or (>= enItemType.KINGDOM_RESEARCH_SPEED and <= enItemType.KINGDOM_GOLD_PRODUCTION):
                UseIncreaseItem(id, null, true);
                break;
            case >= enItemType.KINGDOM_ANTI_SCOUT and <= enItemType.KINGDOM_ARMY_SIZE:
                UseIncreaseItem(id, null, false);
                break;
            case enItemType.ENERGY_ADD:
                UseEnergyItem(itemData, needNum, cb);
                break;
            case enItemType.LORD_EXP:
                UIUseItems.ShowUI(id, count, 0, true, null);
                break;
            case enItemType.STONE1:
                UseStone("STONE1");
                break;
            case enItemType.STONE2:
                UseStone("STONE2");
                break;
            default:
                UseFeatureItem(itemData, id);
                break;
        }
    }

    /// <summary>
    /// Sets up a button to use an item, or to offer packs that contain the item if the player has none. The player's
    /// count is checked now, not when the button is clicked.
    /// </summary>
    /// <param name="cb">Called with "state": 1 when packs are offered, or 0 when <see cref="bagUseItem(string, int,
    /// UIEventCallback)"/> reports that the item was used.</param>
    public void UseOrBuyGift(SceneObject btn, string itemId, string giftType, UIEventCallback? cb)
    {
        if (GetItemCount(itemId) >= 1)
            btn.SetListener(() => bagUseItem(itemId, 0, _ => cb?.Invoke(JsonTree.Create("state", 0))));
        else
            btn.SetListener(() =>
            {
                UIStoredValueNew.Show(giftType, "boss_tips11");
                cb?.Invoke(JsonTree.Create("state", 1));
            });
    }

    /// <summary>Uses an item that belongs to another feature. In most cases, this opens the feature's screen.</summary>
    private void UseFeatureItem(JsonTree itemData, string id)
    {
        switch ((enItemType)itemData.GetInt("type"))
        {
            case enItemType.HERO_EXP:
                UIAddHeroListExp.Show(itemData);
                break;
            case enItemType.KINGDOM_RANDOM_CITY:
                UIResetLordGenius.Show(id, id, null);
                break;
            case enItemType.RENAME_CARD:
                UIStrongestUnionChangeName.Show("changeName", id);
                break;
            case enItemType.RENICKNAME_CARD:
                UIStrongestUnionChangeName.Show("changeNickName", id);
                break;
            case enItemType.LURE_DRUG_STUFF:
                UIDarknessActivity.Show();
                break;
            case enItemType.LURE_DRUG:
                Object.GetZubActivityController().RequestCallActivityLair(id, null);
                break;
            case enItemType.Magic_Crystal when !IsUnlocked("MAGIC_GATE"):
                UIMgr.instance.ShowMessage(Object.GetFeatureController().GetUnlockTip("MAGIC_GATE"), true);
                break;
            case enItemType.Magic_Crystal:
                UIMagicDoor.Show();
                break;
            case enItemType.EQUIPMENT_MILITARY_PIECE:
                UIHeroInstallEquip.Show("", id, HeroController.MedalSlot);
                break;
            case enItemType.HEROS1 or enItemType.HEROS2:
                UIAllHeroList.Show();
                break;
        }
    }

    /// <summary>Shows a success message, for items whose effect isn't visible in the bag.</summary>
    private static void ShowUsedMessage(JsonTree reply) => UIMgr.instance.ShowMessage("event_item_success");

    /// <summary>
    /// Asks the player how many items to use, then calls <paramref name="use"/>. Doesn't ask if there is only one item.
    /// </summary>
    private static void ChooseCountAndUse(string id, int count, Action<int> use)
    {
        if (count > 1)
            UIUseItems.ShowUI(id, count, 0, false, choice => use(choice.GetInt("useNum")));
        else if (count == 1)
            use(1);
    }

    /// <summary>
    /// Returns how many VIP items are needed to reach the maximum VIP level. Returns 1 if the player already has this
    /// level: the server then refuses the item and explains why.
    /// </summary>
    private int CountVipItemsToMaxLevel(int pointsPerItem)
    {
        var maxScore = ConfigManager.Table(VIPController.LevelTable).SubTrees()
            .Max(static level => level.Row.GetInt("need_score"));
        return Math.Max(1,
            (maxScore - Store.GetInt("user_info.vip_score") + pointsPerItem - 1) / Math.Max(1, pointsPerItem));
    }
}
