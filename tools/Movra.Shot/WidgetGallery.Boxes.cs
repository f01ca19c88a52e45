/*
 * Fills a sheet of widgets with fixed sample values, so that their variants can be seen side by
 * side. FillBoxes covers the boxes for items, heroes and skills and passes the remaining ones to
 * FillViewBoxes, while FillPanels covers layouts, bars, number inputs and buttons. Widgets are
 * found by name in the sheet and, within a group, by position, so the sheet's names, counts and
 * order must match the indexes here. Structured data is written as short JSON and parsed by Tree.
 */
using Movra.Engine;
using Movra.Game;

namespace Movra.Shot;

internal static partial class WidgetGallery
{
    private static void FillBoxes(SceneObject sheet)
    {
        // The indexes run to 9, so the sheet needs at least ten boxes of this name; a shorter list
        // throws here.
        var items = sheet.All<XZubViewBox>("items");
        items[0].SetItem("RES_G5", 24);
        items[1].SetItem("RES_W1", 1250000);
        items[2].SetItem("SPD3", 8);
        items[2].SetRedPoint(true);
        items[3].SetItem("H21S", 40);
        items[4].SetItem("SHIELD_8", 2);
        // This field is static, so it is shared by all boxes rather than belonging to this sheet,
        // and it refers to one box at a time.
        XZubViewBox.s_current = items[4];
        items[5].SetItem("HEP_TIME", 3);
        items[6].SetSuitPart("FIRE_SAND", 12, 5);
        items[7].SetExp(700, "EXP");
        items[8].SetItem("EQ_BOX", 1);
        items[8].SetTick(true);
        items[9].SetMultiple("×2");

        var heroes = sheet.All<XZubViewBox>("heroes");
        heroes[0].SetHero(Tree("{'icon': 'hero_2', 'quality': 3, 'lv': 18, 'star': 3}"));
        heroes[1].SetHero(Tree("{'icon': 'hero_6', 'quality': 5, 'lv': 42, 'star': 5, 'hero_type': 2}"));
        // Leaves out the level and the stars, unlike the two heroes before it, to show a box with
        // partial data.
        heroes[2].SetHero(Tree("{'icon': 'hero_4', 'quality': 4}"));
        heroes[2].SetGray(true);
        foreach (var (index, portrait) in sheet.All<XHeroViewBox>("heads").Index())
        {
            portrait.SetHero(Tree("{'icon': 'hero_7', 'level': 9}"));
            // Only the first portrait keeps its colors: index 0 passes false, and later ones pass
            // true.
            portrait.SetIconGray(index > 0);
        }

        var secondStyle = sheet.All<XZubViewBox2>("second");
        secondStyle[0].SetItem("D", 500);
        secondStyle[1].SetItem("SPDB2", 12);
        secondStyle[2].SetItem("H21S", 120000);
        secondStyle[3].SetHero(Tree("{'icon': 'hero_5', 'quality': 6, 'lv': 60}"));
        secondStyle[4].SetHeroSkill(Tree("{'icon': 'skill_charge'}"), 4, false);
        secondStyle[5].SetHeroSkill(Tree("{'icon': 'skill_shield'}"), 0, false);
        FillViewBoxes(sheet.All<XViewBox>("others"));
    }

    /// <summary>
    /// Expects at least ten boxes in the sheet's order. Each box is given its content first, and
    /// then extras such as a glow, a countdown or a lock.
    /// </summary>
    private static void FillViewBoxes(List<XViewBox> boxes)
    {
        boxes[0].SetItem("SPD1", 34);
        boxes[0].StartGlow("vb_glow");
        boxes[1].SetItem(Tree("{'icon': 'gear_sword', 'type': 8, 'quality': 5, 'count': 7}"));
        boxes[2].SetReward(Tree("{'diamond': 50}"));
        boxes[3].SetHero(Tree("{'icon': 'hero_3', 'quality_level_show': 7, 'star': 4}"));
        boxes[4].SetHeroCircle(Tree("{'icon': 'hero_9', 'quality': 4, 'level': 30}"));
        boxes[5].SetMonster(Tree("{'icon': 'monster_9', 'monster_type': 'boss'}"), 1);
        boxes[6].SetSoulEquip(Tree("{'icon': 'gear_ring', 'star_level': 3, 'enchant_level': 9}"), true);
        boxes[7].SetSkill(Tree("{'icon': 'skill_rage'}"));
        boxes[7].StartCD(95, XCountdown.MODE.M_S);
        boxes[8].SetUnknownHero();
        boxes[8].SetRTPlus(true);
        boxes[9].SetHero(Tree("{'icon': 'hero_11'}"));
        boxes[9].SetGray(true);
        boxes[9].SetLock(true);
    }

    private static void FillPanels(SceneObject sheet)
    {
        var rewards = sheet.Get<XLayout>("rewards");
        rewards.AddText("Rewards");
        // The item list is flat and alternates keys and counts: 3 of SPD1, then 10 of RES_W1.
        rewards.AddRewards(Tree(
            "{'exp': 320, 'money': 4500, 'diamond': 20, 'honor': 15, 'item_list': ['SPD1', 3, 'RES_W1', 10], 'wood': 800}"));
        rewards.AddSeperateBar("separator", 260, 20);
        rewards.AddResourceRewards(Tree("{'stamina': 5, 'money': 12500, 'steel': 3000, 'oil': 900}"), 2).Layout();

        var needs = sheet.Get<XLayout>("needs");
        needs.AddText("It takes");
        // Uses the same alternation of key and count as the item list above, but with the counts
        // as strings.
        needs.AddItemNeedList(["SPD3", "5", "BUILD_HIRE", "4"]);
        needs.AddDiamondNeed(40, "need_style");
        // The color is ended right after this text, so that the button added next lies outside the
        // colored part.
        needs.AddEmptyRow(10).BeginColor("194.58.43").AddText("Not enough yet").EndColor();
        needs.AddEmptyRow(10).AddButton("word_ok", static () => { }).Layout();

        var owned = sheet.Get<XTopResInfo>("owned");
        owned.SetResIcon("item_key", "item_soulstone", "D");
        owned.SetResValue(9, 120, 1250);
        sheet.Get<XStarLevel>("stars").SetStarLevel(3);
        var memory = sheet.Get<XSmoothMemorySlideBar>("memory");
        memory.SetText("/500");
        // The numbers have to agree with each other: 320 of the 500 in the text is 0.64, which is
        // also the bar's target below.
        memory.SetTextTarget(0, 320, 0.64f);
        memory.SetTargetValue(0.64f, true);
        var smooth = sheet.Get<XSmoothSlideBar>("smooth");
        smooth.SetText("80%");
        smooth.SetTargetValue(0.8f, true);
        sheet.Get<XSelectNumWidget>("steps").SetSelectNumWidget(1, 40, 12, 1, null);
        sheet.Get<XShowIconNameNum>("goods").SetInfo("item_name_W", "icon_wood", "4,800");
        var number = sheet.Get<XInputNumLrCtrl>("number");
        // Sets the range before the number, and the 4 assigned next lies within 1 to 10.
        number.SetMinMax(1, 10);
        (number.ShowMax, number.Number) = (true, 4);
        var buttons = sheet.All<XIconButton>("buttons");
        buttons[0].SetData("info", "Details", "");
        buttons[1].SetData("upgrade_arrow", "Upgrade", "btn_di_xuanzhong");
        buttons[2].SetData("train", "Train", "");
        buttons[2].SetGray(true);
    }

    /// <summary>
    /// Single quotes keep the samples readable inside C# strings: {'quality': 4} becomes
    /// {"quality": 4}. Every apostrophe is replaced, so a value that contains one would break the
    /// JSON.
    /// </summary>
    private static JsonTree Tree(string json) => JsonTree.Parse(json.Replace('\'', '"'))!;
}
