using System.Text.Json.Nodes;

namespace Movra.Server;

// Teams and fights of the arena.
internal sealed partial class AttackAction
{
    private const int ArenaDefence = 200, AncientDefence = 500, MaxReplayLength = 500_000;

    private Arena Arena => Arena.Of(Player, Form);

    private bool IsForArena => Form.Int("pk_type") == Arena.PkType;

    public void enemyFormation()
    {
        var rival = Arena.OpponentAt(Form.Int("rank"));
        Reply["hsword"] = rival.Power;
        Reply.Set("hformation.order", new JsonArray([.. rival.Defence.Amounts().Select(place =>
        {
            var hero = rival.Player.HeroOf(place.Id).Record.DeepClone();
            (hero["id"], hero["hero_pos"]) = (place.Id, place.Amount);
            return new JsonObject { ["hero"] = hero };
        })]));
    }

    public void playBack()
    {
        var key = Form.Int("pk_key");
        var replay = Sql.Value<string>(
            $"SELECT replay FROM {new Arena(Player, IsAncient: key < 0).Name}_log WHERE id = ABS(@0)", key);
        Reply["pk_data"] = new JsonObject
        {
            ["pk_type"] = Arena.PkType,
            ["replay"] = SqlSession.ParseJson(replay ?? throw new RefusalException("msg_notExist_battleReport")),
        };
    }

    private static JsonArray Fighters(Player lord, JsonObject team) =>
        [.. team.Amounts().Select(place => lord.HeroOf(place.Id).Fighter(place.Amount))];

    private void BeginArenaFight()
    {
        var team = Arena.CheckTeam(Form.Tree("form_json"));
        var rival = Arena.BeginFight(Form.Int("rank"));
        AddCamp(1, Player, team);
        AddCamp(2, rival.Player, rival.Defence);
        Reply.Set("replay.seed", Tx.Random.Next(1, int.MaxValue));

        void AddCamp(int camp, Player lord, JsonObject heroes)
        {
            Reply.Set($"campList.{camp}", Fighters(lord, heroes));
            Reply.Set($"names.{camp}", lord.Name);
            Reply.Set($"lord.{camp}", new JsonObject
            {
                ["uid"] = lord.Uidk, ["fashion"] = lord.Data.Text("lord.head"), ["lv"] = lord.Data.Int("lord.lv"),
            });
        }
    }

    private void EndArenaFight()
    {
        var outcome = Form.Tree("attack_json");
        var isWon = outcome.Int("winner") == 1;
        Arena.EndFight(isWon, Form.Text("attack_json").Length <= MaxReplayLength ? outcome.Tree("replay") : null);
        Reply["win"] = isWon ? 1 : 0;
    }
}
