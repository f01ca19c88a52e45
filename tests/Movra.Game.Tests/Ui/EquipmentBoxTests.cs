/*
 * Checks the box that shows one equipment slot of a hero. The first test feeds it item and upgrade
 * tables, then condenses the visible parts into a short text: image, stars, red point and plus
 * sign. The second clicks the box and looks at which of two screens opened and with which
 * arguments.
 */
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

public class EquipmentBoxTests : WidgetTreeTest
{
    [Theory]
    [InlineData(1, "", "image_80_lan * * *")]
    [InlineData(1, "strength_hero.7.strength.1", "image_80_lan * * * point")]
    [InlineData(2, "", "image_80_hui add grey")]
    [InlineData(2, "hero.7.equip.2", "image_80_hui add")]
    public void An_equipment_slot_shows_its_item_and_available_actions(int slot, string redPointKey, string expected)
    {
        Files.Add("config/item.json", """{"helmet":{"iconName":"i-301","quality":3}}""");
        // The costs add up: levels 1 to 3 take 10 + 20 + 30 = 60 experience, and level 4 would
        // take 100. The item's 75 therefore gives three stars.
        Files.Add("config/hero_eq.json", """
            {"helmet":{"0":{"cost_exp":0},"1":{"cost_exp":10},"2":{"cost_exp":20},"3":{"cost_exp":30},"4":{"cost_exp":40}}}
            """);
        AddPlayer();
        // The guide controller belongs to the player, so AddPlayer has to come first.
        if (redPointKey.Length > 0)
            GlobalManager.main_actor!.GetGuideController().SetHandleState(redPointKey, true);
        var box = Make("""
            <button image="x" width="80" height="80">
              <sprite name="Icon"/>
              <sprite name="star" active="false" width="9" height="9"/>
              <row name="Star"><XList element="star"/></row>
              <sprite name="point" active="false"/>
              <sprite name="add" active="false"/>
              <XEquipViewBox/>
            </button>
            """).Need<XEquipViewBox>();

        // Only position 1 holds an item, so slot 2 shows the empty state. Its plus sign stays grey
        // until the red point for equipping is set.
        box.SetHeroAndSlot(
            JsonTree.Parse("""{"id":"7","military":{"pos_1":{"unid":"u","id":"helmet","exp":75}}}"""), slot,
            red_point: true);

        var (stars, plusSign) = (box.Object.Need("Star"), box.Object.Need("add"));
        var appearance = box.Object.Need<Button>().Image
            + string.Concat(stars.ActiveSelf ? stars.Children.Select(_ => " *") : [])
            + (box.Object.Need("point").ActiveSelf ? " point" : "")
            + (!plusSign.ActiveSelf ? "" : plusSign.Need<Sprite>().Grey ? " add grey" : " add");
        Assert.Equal(expected, appearance);
    }

    [Theory]
    [InlineData(1, true, "EquipInfoUI 7 1")]
    [InlineData(1, false, "")]
    [InlineData(2, true, "EquipListUI 7 2")]
    public void A_click_opens_the_worn_item_or_a_list_of_items_that_fit(int slot, bool isStillWorn, string opened)
    {
        const string hero = """{"id":"7","military":{"pos_1":{"id":"helmet"}}}""";
        // The box keeps the hero data it was given, while the player's own data may have changed
        // since. If the hero is gone from there, a click opens nothing. The spaces between the
        // closing braces keep them apart from the end of the interpolation.
        AddPlayer(isStillWorn ? $$"""{"heroView":{"had":{"7":{{hero}} } } }""" : "{}");
        string[] screenNames = ["EquipInfoUI", "EquipListUI"];
        foreach (var name in screenNames)
            Files.Add($"UI/{name}.xml", $"""
                <template>
                  <UI{name[..^2]}/>
                  <panel><button name="TakeOffBtn"/><button name="ChangeBtn"/><button name="EnhantBtn"/></panel>
                </template>
                """);
        var box = Make("<gear/>").Need<XEquipViewBox>();
        box.SetHeroAndSlot(JsonTree.Parse(hero), slot);

        Click(box.Object);
        RunFrames(2);

        // Screens that were not opened add nothing, so an empty text proves that both stayed
        // closed.
        Assert.Equal(opened, string.Concat(
            from name in screenNames
            let arguments = UIMgr.instance.GetUI(name)?.Need<XUI>().viewData
            where arguments is not null
            select $"{name} {arguments.GetString("hero_id")} {arguments.GetInt("pos")}"));
    }
}
