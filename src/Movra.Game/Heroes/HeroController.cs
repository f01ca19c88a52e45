namespace Movra.Game;

/// <summary>The player's heroes.</summary>
public class HeroController : XActorBehaviour
{
    /// <summary>Takes in a hero whom the player has won.</summary>
    public void AddHeroData(JsonTree hero)
    {
        var id = hero.GetString("id");
        var changes = new JsonTree { ["heroView.had." + id] = hero };
        if (hero.GetInt("soul_stone", -1) is var stones and not -1 && ConfigManager.GetConfig("hero", id)?.GetString("soulstone") is { Length: > 0 } stone)
            changes["bagView.item_list." + stone] = stones < 1 ? null : stones;
        Object.GetPropController()!.UpdatePropertySet(changes);
        Object.FireEvent("hero_count_change", JsonTree.Empty);
    }
}
