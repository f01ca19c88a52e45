/*
 * Goes through the config tables of gems, crystals, medals and hero equipment and makes or wears
 * each entry by opening the page and pressing its buttons. Success is read from the client's own
 * data once the reply has arrived, not from the page. EquipHeroes needs a hero of each type, so
 * UpgradeHeroes, which summons them, has to run earlier. Equipment is granted on the server piece
 * by piece.
 */
using System.Text.Json.Nodes;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.City;

// Combines gems, crystals and medals into better ones, and equips the heroes.
public sealed partial class ReachableContentTests
{
    private void CombineItems()
    {
        foreach (var gem in ConfigManager.Table("kelda_gem").Keys
            .Where(static gem => GemController.GetLvById(gem) < GemController.GEM_MAX_LV))
            CombineItem(GemController.GetNextLvId(gem), () => UIGemCompose.Show(gem), "GemComposeUI", "ComposeBtn");
        foreach (var crystal in ConfigManager.Table("kelda_crystal").Keys
            .Where(static crystal => !ZubItemController.CrystalIsMaxLv(crystal)))
            CombineItem(GemController.GetNextLvId(crystal), () =>
                UISynthesis.Show(crystal, GetOwnedCount(crystal)), "SynthesisUI",
                "SyntheticBtn");
        // A medal is itself the product, whereas the gems and crystals above are the material for
        // the next level. Those at the maximum level are left out because they have no next one.
        foreach (var medal in ConfigManager.Table("hero_mr").Keys)
            CombineItem(medal, () => UIMilitaryItemCompound.Show("", medal, HeroController.MedalSlot),
                "MilitaryItemCompoundUI", "CompoundBtn");
    }

    private void CombineItem(string item, Action openPage, string screen, string button)
    {
        var oldCount = GetOwnedCount(item);
        openPage();
        var page = WaitForScreen(screen);
        Press(page, button);
        // The count may only be compared after the reply, which is what changes the client's
        // stock.
        WaitUntil(static () => !GlobalManager.requestMgr.isBusy);
        page.CloseUI();
        Expect(item, GetOwnedCount(item) > oldCount);
    }

    /// <summary>
    /// Equips a hero of each type with every piece of equipment that fits him, and enhances each piece to its maximum
    /// level.
    /// </summary>
    private void EquipHeroes()
    {
        foreach (var (piece, levels) in ConfigManager.Table("hero_eq").SubTrees())
        {
            var slot = levels.GetInt("0.pos");
            var hero = Heroes.GetOwnHeros(hero => hero.GetInt("hero_type") == levels.GetInt("0.hero_type"))[0];
            var heroId = hero.GetString("id");
            InTransaction(tx => tx.GetPlayer(1).Gain(new JsonObject { [piece] = 1 }));
            WaitUntil(() => FindSpareEquipment().Exists(spare => spare.GetString("id") == piece));
            UIEquipList.Show(heroId, slot);
            var equipmentRows = WaitForScreen("EquipListUI").xWidget<XList>("equipList");
            // The row is found by its position, so this sorting has to match the order in which
            // the page lists the spare pieces. Otherwise the click would equip a different piece.
            var rowIndex = FindSpareEquipment().OrderByDescending(ZubItemController.GetEquipStrength).ToList()
                .FindIndex(spare => spare.GetString("id") == piece);
            PointerEvents.Current.ClickOn(equipmentRows[rowIndex].Object.Need("button"));
            WaitUntil(() =>
                HeroController.GetHeroEquip(heroId, slot)?.GetString("id") == piece && !IsOpen("EquipListUI"));

            UIEnhanceEquip.Show(heroId, slot);
            var page = WaitForScreen("EnhanceEquipUI");
            while (IsShown(page, "AutoBtn"))
            {
                var level = GetEquipmentLevel();
                Press(page, "AutoBtn");
                Press(page, "ChangeBtn");
                // Both conditions are needed: the next round reads the new level and must not
                // press a button left over from this one.
                WaitUntil(() => GetEquipmentLevel() > level && !IsShown(page, "ChangeBtn"));
            }
            page.CloseUI();
            // The keys of a piece are its levels, starting at "0", so the last key is the maximum
            // level.
            Expect($"{piece} {levels.Keys.Last()}", $"{GetEquipmentLevel()}" == levels.Keys.Last());

            int GetEquipmentLevel() => HeroController.GetHeroEquipLv(HeroController.GetHeroEquip(heroId, slot));
            List<JsonTree> FindSpareEquipment() => Items.GetHeroPosCanOnEquipList(hero, slot, true);
        }
    }
}
