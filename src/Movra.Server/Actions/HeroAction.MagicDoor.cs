namespace Movra.Server;

// The magic door. Heroes in its slots are raised to the lowest level among the player's strongest heroes.
internal sealed partial class HeroAction
{
    public void heroSlotView() => Reply["hero_slot_view"] = Player.MagicDoor.View.DeepClone();

    public void unlockHeroSlot() => Player.MagicDoor.UnlockSlot(Form.Id("item_id"));

    public void setHeroSlot()
    {
        var hero = ChangeHero("hero_id", hero => Player.MagicDoor.Enter(Form.Int("slot_id"), hero));
        ReportSlot(hero.Record.Int("old_lv"));
    }

    public void unHeroSlot()
    {
        var (hero, availableFrom) = Player.MagicDoor.Leave(Form.Int("slot_id"));
        ReportHero(hero);
        ReportSlot(hero.Level);
        Reply["time"] = availableFrom;
    }

    public void cleanHeroSlotTime() => Player.MagicDoor.EndCooldown(Form.Int("slot_id"));

    private void ReportSlot(int originalLevel) =>
        (Reply["old_lv"], Reply["hero_strong_list"]) =
            (originalLevel, Player.MagicDoor.View["hero_strong_list"]!.DeepClone());
}
