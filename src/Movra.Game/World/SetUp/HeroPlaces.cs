namespace Movra.Game;

/// <summary>Shows the heroes of a march in their six places, the lord's hero first.</summary>
internal static class HeroPlaces
{
    /// <param name="tapped">Called when an unlocked place is tapped, with the id of its hero or null if the place is
    /// free.</param>
    public static void Show(SceneObject row, IEnumerable<string> ids, Action<string?> tapped)
    {
        var player = GlobalManager.main_actor!;
        var lord = player.GetMainActorController().lordHero;
        var limit = player.GetZubCityController().GetHeroMarchLimit();
        var heroes = ids.OrderBy(id => id != lord).Select(player.GetHeroController().GetHeroByID)
            .OfType<JsonTree>().ToList();
        foreach (var (index, place) in XUIBehaviour.xSubOjects(row).Index())
        {
            var hero = index < limit ? heroes.ElementAtOrDefault(index) : null;
            place.SetActive("vb", hero != null);
            place.SetActive("add", hero == null && index < limit);
            place.SetActive("Lock", index >= limit);
            if (hero != null)
                place.GetWidget<XHeroHead>("vb").SetHead(hero, true, true, lord);
            place.Need("touch").SetListener(index < limit ? () => tapped(hero?.GetString("id")) : null);
        }
    }
}
