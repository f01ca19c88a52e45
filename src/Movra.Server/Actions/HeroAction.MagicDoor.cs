namespace Movra.Server;

// The magic door, which raises the heroes in its lanes to the level of the player's strongest ones.
internal sealed partial class HeroAction
{
    public void heroSlotView() => Reply["hero_slot_view"] = Player.MagicDoor.View.DeepClone();

    public void unlockHeroSlot() => Player.MagicDoor.UnlockSlot(Form.Id("item_id"));

    public void setHeroSlot()
    {
        var hero = ChangeHero("hero_id", hero => Player.MagicDoor.Enter(Form.Int("slot_id"), hero));
        ReportLane(hero.Record.Int("old_lv"));
    }

    public void unHeroSlot()
    {
        var (hero, ready) = Player.MagicDoor.Leave(Form.Int("slot_id"));
        ReportHero(hero);
        ReportLane(hero.Level);
        Reply["time"] = ready;
    }

    public void cleanHeroSlotTime() => Player.MagicDoor.EndCooldown(Form.Int("slot_id"));

    private void ReportLane(int ownLevel) =>
        (Reply["old_lv"], Reply["hero_strong_list"]) =
            (ownLevel, Player.MagicDoor.View["hero_strong_list"]!.DeepClone());
}
