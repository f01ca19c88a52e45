namespace Movra.Game;

// What "use" means for each type of item.
public partial class ZubItemController
{
    private static readonly UIEventCallback s_ignore = static _ => { };

    /// <param name="needNum">How much energy the player wants to have, for items that give some.</param>
    /// <param name="cb">Hears the reply when items were used up at once.</param>
    public void bagUseItem(string item_id, int needNum, UIEventCallback? cb) =>
        bagUseItem(GetItemFormBag(item_id, true), needNum, cb);

    /// <param name="itemData">An entry of <see cref="GetItemFormBag"/>.</param>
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
                Choose(id, count, num => ActivateVip(num, id, 0, false, TellUsed));
                break;
            case enItemType.VIP_SCORE:
                Choose(id, Math.Min(count, VipItemsToTop(itemData.GetInt("effect.vip_score"))),
                    num => AddVipPoint(num, id, 0, false, TellUsed));
                break;
            case enItemType.MIT_EQUIP_PACK or enItemType.MIT_RANDOM_PACK or enItemType.GEM_BOX_RANDOM or enItemType.SOLDIER_BOX
                or enItemType.FIXED_REWARD_BOX or enItemType.MOUNTS_RANDOM_BOX3 or enItemType.MOUNTS_RANDOM_BOX4 or enItemType.HEP_GJ_TIME
                or enItemType.M_GJ_TIME or enItemType.H_D_GJ_TIME or enItemType.SOULSTONE_BOX or enItemType.D_BOX:
                Choose(id, count, num => Openbag(num, id, s_ignore));
                break;
            case enItemType.MILITARY_BOX or enItemType.LORE_EQ_BOX or enItemType.HERO_UP_STONE_BOX:
                UIUseItems.ShowUI(id, count, 1, true, s_ignore);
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
                if (IsLordAtLastLevel())
                    UIMgr.instance.ShowMessage("hero_tips3");
                else
                    UIUseItems.ShowUI(id, count, 0, true, null);
                break;
            case enItemType.STONE1:
                UseStone("STONE1");
                break;
            case enItemType.STONE2:
                UseStone("STONE2");
                break;
            default:
                OpenScreenOf(itemData, id);
                break;
        }
    }

    /// <summary>
    /// Makes a button use an item, or offer packs of a kind when there is none. What it does is settled now, not when
    /// it is clicked.
    /// </summary>
    /// <param name="cb">Hears "state": 0 used, 1 packs were offered.</param>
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

    /// <summary>Items that belong to another feature open its screen.</summary>
    private void OpenScreenOf(JsonTree itemData, string id)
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

    /// <summary>For items whose effect the bag doesn't show.</summary>
    private static void TellUsed(JsonTree reply) => UIMgr.instance.ShowMessage("event_item_success");

    /// <summary>Lets the player choose how many, unless there is one only.</summary>
    private static void Choose(string id, int count, Action<int> use)
    {
        if (count > 1)
            UIUseItems.ShowUI(id, count, 0, false, choice => use(choice.GetInt("useNum")));
        else if (count == 1)
            use(1);
    }

    /// <summary>How many items lead to the last VIP level; whoever has it is told so when he uses one.</summary>
    private int VipItemsToTop(int each)
    {
        var top = ConfigManager.Table(VIPController.Levels).SubTrees()
            .Max(static level => level.Row.GetInt("need_score"));
        return Math.Max(1, (top - Store.GetInt("user_info.vip_score") + each - 1) / Math.Max(1, each));
    }

    private bool IsLordAtLastLevel() =>
        ConfigManager.GetConfig("lord_exp") is { IsEmpty: false } levels
            && Lord.level >= levels.Max(row => int.Parse(row.Key, CultureInfo.InvariantCulture));
}
