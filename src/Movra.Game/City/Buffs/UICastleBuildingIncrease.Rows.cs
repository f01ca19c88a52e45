/*
 * UpdateList turns a category's entries into a section, choosing each row's name, button and time
 * display by category, id and "pic_key". An entry is a tree of levels, and ShownRow picks the
 * level that stands for it. BuffInfoView matches the levels' items with the active buffs, both for
 * the countdown and for the default screen of OpenBuffSource. The times come from m_reply, which
 * must be set before UpdateList runs.
 */
namespace Movra.Game;

// Fills the sections of the screen: a row for each entry of the table "kelda_increase".
public partial class UICastleBuildingIncrease
{
    private const string CategoryWithoutButton = "5", GatheringCategory = "8", TalentIcon = "btn_TALENT",
        ShieldIcon = "SHIELD", RefugeIcon = "HIDE_CAVE";
    private const string ExclusiveGroup = "increase2";

    /// <summary>Returns the id of the active item that gives an entry's buff, or an empty string.</summary>
    /// <param name="onlyCheckName">False to also find active items of other entries if the entry is in the group
    /// "increase2", because only one buff of that group can be active.</param>
    public static string BuffInfoView(JsonTree levels, JsonTree? buff_info, bool onlyCheckName)
    {
        // A buff whose endTime equals Now already counts as over.
        var activeItems = buff_info?.GetKeys().FindAll(item => buff_info.GetInt(item + ".endTime") > Now) ?? [];
        foreach (var (_, row) in levels.SubTrees())
        {
            // The group is checked before the entry's own item, so the result can be an item that
            // no level of this entry lists.
            if (!onlyCheckName && row.GetString("type_key") == ExclusiveGroup
                && activeItems.Find(static item =>
                    Player.GetItemController().GetKeldaIncreaseType(item) == ExclusiveGroup) is { } otherItem)
                return otherItem;
            if (activeItems.Contains(row.GetString("item")))
                return row.GetString("item");
        }
        return "";
    }

    /// <summary>
    /// Falls back from level 1 to the first level, then to an empty tree, so callers need no null
    /// check.
    /// </summary>
    private static JsonTree ShownRow(JsonTree levels) =>
        levels.Level(1) ?? levels.SubTrees().FirstOrDefault().Row ?? JsonTree.Empty;

    /// <summary>
    /// The id must be numeric, or int.Parse throws. Ids from 10000 up are made by
    /// GetAncientTempleBuff: "10002" is valid everywhere, "12" only in the realm.
    /// </summary>
    private static void ShowValidity(SceneObject row, string id)
    {
        // Temple buffs always apply; the ancient realm's other buffs apply only while the player is in the realm.
        var isValid = int.Parse(id, CultureInfo.InvariantCulture) >= FirstTempleRow || GlobalManager.SELF_IN_ANCIENT;
        row.SetActive("label_state", true);
        row.SetText("label_state", isValid ? $"[6CD14F]{Text("in_valid")}[-]" : $"[EF7865]{Text("not_valid")}[-]");
    }

    private void UpdateList(string category, List<(string Key, JsonTree Row)> entries)
    {
        // Returning before AddSection avoids a bare heading, and entries[^1] below needs at least
        // one entry.
        if (entries.Count == 0
            || (category == GatheringCategory
                && Lord.vip_level < ConfigManager.Table("kelda_rule").GetInt("ac_unlock_vip")))
            return;
        // The last entry names the section. Temple buffs come last in the ancient category, so
        // "word_ANCIENT" is its title whenever there are any.
        var title = Text(ShownRow(entries[^1].Row).GetString("type_key"))
            + (category == AncientCategory ? $" ({Text("desc_buff_ancient")})" : "");
        var section = AddSection(category, title);
        foreach (var (id, levels) in entries)
        {
            var shown = ShownRow(levels);
            var icon = shown.GetString("pic_key");
            var name = shown.GetString("name_key");
            var row = AddRow(section, icon, icon switch
            {
                TalentIcon => NameValue(name, GetGeniusName()),
                ShieldIcon when Buffs.IsWarFeverState() => $"{Text(name)} [C83B3B]({Text("WarCraze_tips1")})[-]",
                _ => Text(name),
            }, Text(shown.GetString("desc_key")));

            // Ancient rows and category "5" get no button. Entry "6" of category "1" differs only
            // in the button's look, not its action.
            if (category == AncientCategory)
                ShowValidity(row, id);
            else if (category == GatheringCategory)
                ShowButton(row, "SetUp_tips7", "btn_lanse", OpenGathering);
            else if ((category, id) == ("1", "6"))
                ShowButton(row, "word_switch", "btn_chengse", () => OpenBuffSource(levels));
            else if (category != CategoryWithoutButton)
                ShowButton(row, "word_use", "btn_lvse", () => OpenBuffSource(levels));

            // This must follow the choice of button, because ShowPermanent hides the button that
            // ShowButton has just activated.
            if ((category, id) == ("2", "4") && Buffs.GetBuffValue(BuffKeys.CR) == 1)
                ShowPermanent(row);
            else
                ShowRemainingTime(row, levels);
        }
    }

    private void ShowRemainingTime(SceneObject row, JsonTree levels)
    {
        // True limits the search to this entry's items; otherwise the row could count down another
        // buff of "increase2".
        if (BuffInfoView(levels, m_reply.GetSubJsonTree("buff_info"), true) is { Length: > 0 } item)
        {
            var endTime = m_reply.GetInt($"buff_info.{item}.endTime");
            ShowCountdown(row, endTime - Now, endTime - m_reply.GetInt($"buff_info.{item}.startTime"));
            row.SetText("Desc", Text(Items.GetItemCfg(item)?.GetString("describe") ?? ""));
        }
        else if (ShownRow(levels).GetString("pic_key") == RefugeIcon
            && m_reply.GetInt("soldierCave.end_time") - Now is > 0 and var secondsLeft)
        {
            // The refuge is timed by "soldierCave", not by an item. Without "kelda_hide" the total
            // is 0, which ShowCountdown raises to secondsLeft.
            ShowCountdown(row, secondsLeft,
                ConfigManager.GetConfig("kelda_hide")?.GetInt(m_reply.GetString("soldierCave.time_id")) ?? 0);
        }
    }

    private static void ShowPermanent(SceneObject row)
    {
        row.SetActive("UseBtn", false);
        row.SetActive("ProgressBar", true);
        row.GetWidget<ProgressBar>("ProgressBar").Value = 1;
        row.SetText("xcountDown", Text("title_forever"));
    }

    private void OpenGathering()
    {
        if (Store.GetInt("ac_unlock") != 1)
        {
            ShowMessage("Maincity_not_open");
            return;
        }
        UIAutoCollect.Show();
        CloseUI();
    }

    private void OpenBuffSource(JsonTree levels)
    {
        var (icon, item) = (ShownRow(levels).GetString("pic_key"), ShownRow(levels).GetString("item"));
        // A case whose guard fails passes on to later ones: without a slot for the cave, the
        // refuge shows its unlock condition, and a shield outside war fever reaches the default.
        switch (icon)
        {
            case "TRANSFER_RANDOM":
                UIResetLordGenius.Show(item, item, null);
                CloseUI();
                break;
            case RefugeIcon when City.GetBuildIduById(EnumBuildName.Soldiers_Cave) is { Length: > 0 } slotId:
                CloseUI();
                ZhuChengCityController.MoveToBuildIdu(slotId, () => UIRefugeBuildingInfo.Show(slotId), true);
                break;
            case RefugeIcon:
                ShowMessage(Text("unlock_condition", BuildingScreens.Title(EnumBuildName.Soldiers_Cave)));
                break;
            case ShieldIcon when Buffs.IsWarFeverState():
                ShowMessage("WarCraze_tips1");
                break;
            case TalentIcon:
                UILordGeniusPage.Show();
                break;
            default:
                // False also reports an active buff from another entry of "increase2", so the item
                // screen learns of the conflict.
                UIUseIncreaseItems.Show(levels, BuffInfoView(levels, m_reply.GetSubJsonTree("buff_info"), false));
                break;
        }
    }
}
