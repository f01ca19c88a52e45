namespace Movra.Game;

/// <summary>Shows the heroes of a march in its six hero slots, starting with the lord's own hero.</summary>
internal static class HeroSlots
{
    /// <param name="onTap">Called when an unlocked slot is tapped, with the id of its hero, or null if the slot is
    /// empty.</param>
    public static void Show(SceneObject row, IEnumerable<string> ids, Action<string?> onTap)
    {
        var player = GlobalManager.main_actor!;
        var lord = player.GetMainActorController().lordHero;
        var limit = player.GetZubCityController().GetHeroMarchLimit();
        var heroes = ids.OrderBy(id => id != lord).Select(player.GetHeroController().GetHeroByID)
            .OfType<JsonTree>().ToList();
        foreach (var (index, slot) in XUIBehaviour.xSubOjects(row).Index())
        {
            var hero = index < limit ? heroes.ElementAtOrDefault(index) : null;
            slot.SetActive("vb", hero != null);
            slot.SetActive("add", hero == null && index < limit);
            slot.SetActive("Lock", index >= limit);
            if (hero != null)
                slot.GetWidget<XHeroHead>("vb").SetHead(hero, true, true, lord);
            slot.Need("touch").SetListener(index < limit ? () => onTap(hero?.GetString("id")) : null);
        }
    }
}
