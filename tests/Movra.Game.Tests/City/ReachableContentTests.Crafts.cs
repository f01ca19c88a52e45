using System.Text.Json.Nodes;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.City;

// Composes gems, crystals and medals, and equips the heroes.
public sealed partial class ReachableContentTests
{
    private void ComposeItems()
    {
        foreach (var gem in ConfigManager.Table("kelda_gem").Keys
            .Where(static gem => GemController.GetLvById(gem) < GemController.GEM_MAX_LV))
            ComposeItem(GemController.GetNextLvId(gem), () => UIGemCompose.Show(gem), "GemComposeUI", "ComposeBtn");
        foreach (var crystal in ConfigManager.Table("kelda_crystal").Keys
            .Where(static crystal => !ZubItemController.CrystalIsMaxLv(crystal)))
            ComposeItem(GemController.GetNextLvId(crystal), () =>
                UISynthesis.Show(crystal, Owned(crystal)), "SynthesisUI",
                "SyntheticBtn");
        foreach (var medal in ConfigManager.Table("hero_mr").Keys)
            ComposeItem(medal, () => UIMilitaryItemCompound.Show("", medal, HeroController.MedalSlot),
                "MilitaryItemCompoundUI", "CompoundBtn");
    }

    private void ComposeItem(string item, Action show, string screen, string button)
    {
        var before = Owned(item);
        show();
        var page = Open(screen);
        Press(page, button);
        WaitUntil(static () => !GlobalManager.requestMgr.isBusy);
        // Items that are still flying into the bag arrive at once when the page is closed.
        page.CloseUI();
        Expect(item, Owned(item) > before);
    }

    /// <summary>
    /// Gives a hero of each type every piece of equipment that fits him, and enhances each piece to its last level.
    /// </summary>
    private void EquipHeroes()
    {
        foreach (var (piece, levels) in ConfigManager.Table("hero_eq").SubTrees())
        {
            var slot = levels.GetInt("0.pos");
            var hero = Heroes.GetOwnHeros(hero => hero.GetInt("hero_type") == levels.GetInt("0.hero_type"))[0];
            var id = hero.GetString("id");
            InTransaction(tx => tx.PlayerOf(1).Gain(new JsonObject { [piece] = 1 }));
            WaitUntil(() => Spare().Exists(spare => spare.GetString("id") == piece));
            UIEquipList.Show(id, slot);
            var rows = Open("EquipListUI").xWidget<XList>("equipList");
            var place = Spare().OrderByDescending(ZubItemController.GetEquipStrength).ToList()
                .FindIndex(spare => spare.GetString("id") == piece);
            PointerEvents.Current.ClickOn(rows[place].Object.Need("button"));
            WaitUntil(() => HeroController.GetHeroEquip(id, slot)?.GetString("id") == piece && !IsOpen("EquipListUI"));

            UIEnhanceEquip.Show(id, slot);
            var page = Open("EnhanceEquipUI");
            while (IsShown(page, "AutoBtn"))
            {
                var level = Level();
                Press(page, "AutoBtn");
                Press(page, "ChangeBtn");
                WaitUntil(() => Level() > level && !IsShown(page, "ChangeBtn"));
            }
            page.CloseUI();
            Expect($"{piece} {levels.Keys.Last()}", $"{Level()}" == levels.Keys.Last());

            int Level() => HeroController.GetHeroEquipLv(HeroController.GetHeroEquip(id, slot));
            List<JsonTree> Spare() => Items.GetHeroPosCanOnEquipList(hero, slot, true);
        }
    }
}
