namespace Movra.Game;

public partial class ArenaController
{
    /// <summary>Requests the heroes that the server suggests for a monster hunt.</summary>
    /// <param name="cb">Called with the ids of the heroes as "formation".</param>
    public static void ViewNPCFormation(XUIEventCallback? cb) => GlobalManager.requestMgr.Request(
        "AttackAction.viewNPCFormation", new JsonTree(), (_, _, _, reply) => cb?.Callback(reply));

    /// <summary>
    /// Requests the team that defends a rank. <paramref name="ancient"/> is 1 for the arena of the kingdoms and 2 for
    /// that of the ancient realm.
    /// </summary>
    /// <param name="cb">Called with the team's "heros" and its power, "hsword".</param>
    public void GetArenaOpponentHeroData(int rank, XUIEventCallback? cb, int ancient) =>
        GlobalManager.requestMgr.Request(
            "AttackAction.enemyFormation",
            JsonTree.Create("rank", rank, "pk_type", BattleContext.ArenaPk, "ancient", ancient),
            (_, _, _, reply) =>
            {
                var heroes = reply.GetSubJsonTreeList("hformation.order")
                    .ConvertAll(static entry =>
                        HeroController.GetHeroProp(entry.GetSubJsonTree("hero", JsonTree.Empty)!));
                heroes.ForEach(static hero => hero.SetInt("sword", HeroController.GetHeroSword(hero)));
                cb?.Callback(JsonTree.Create("heros", heroes, "hsword", reply.GetInt("hsword")));
            });
}
