namespace Movra.Server;

// The lanes of the magic door.
internal sealed partial class HeroAction
{
    public void heroSlotView() => Reply["hero_slot_view"] = Player.MagicDoor.View.DeepClone();

    public void unlockHeroSlot() => Player.MagicDoor.Unlock(Form.Id("item_id"));

    public void setHeroSlot()
    {
        var hero = Change("hero_id", hero => Player.MagicDoor.Enter(Form.Int("slot_id"), hero));
        TellOfLane(hero.Record.Int("old_lv"));
    }

    public void unHeroSlot()
    {
        var (hero, ready) = Player.MagicDoor.Leave(Form.Int("slot_id"));
        Tell(hero);
        TellOfLane(hero.Level);
        Reply["time"] = ready;
    }

    public void cleanHeroSlotTime() => Player.MagicDoor.Hurry(Form.Int("slot_id"));

    private void TellOfLane(int ownLevel) =>
        (Reply["old_lv"], Reply["hero_strong_list"]) =
            (ownLevel, Player.MagicDoor.View["hero_strong_list"]!.DeepClone());
}
