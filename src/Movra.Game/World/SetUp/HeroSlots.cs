namespace Movra.Game;

/// <summary>Shows the heroes of a march in its hero slots, starting with the lord's own hero.</summary>
internal static class HeroSlots
{
    /// <param name="onTap">Called when an unlocked slot is tapped, with the id of its hero, or null if the slot is
    /// empty.</param>
    public static void Show(SceneObject container, IEnumerable<string> heroIds, Action<string?> onTap)
    {
        var player = GlobalManager.main_actor!;
        var lordHero = player.GetMainActorController().lordHero;
        var unlockedSlots = player.GetZubCityController().GetHeroMarchLimit();
        var heroes = heroIds.OrderBy(id => id != lordHero).Select(player.GetHeroController().GetHeroByID)
            .OfType<JsonTree>().ToList();
        foreach (var (index, slot) in XUIBehaviour.xSubOjects(container).Index())
        {
            var hero = index < unlockedSlots ? heroes.ElementAtOrDefault(index) : null;
            slot.SetActive("vb", hero != null);
            slot.SetActive("add", hero == null && index < unlockedSlots);
            slot.SetActive("Lock", index >= unlockedSlots);
            if (hero != null)
                slot.GetWidget<XHeroHead>("vb").SetHead(hero, true, true, lordHero);
            slot.Need("touch").SetListener(index < unlockedSlots ? () => onTap(hero?.GetString("id")) : null);
        }
    }
}
