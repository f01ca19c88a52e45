namespace Movra.Game;

/// <summary>The six places for the heroes of a march, the lord's first.</summary>
internal static class HeroPlaces
{
    /// <param name="tapped">Hears the hero of an open place; null for a free one.</param>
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
