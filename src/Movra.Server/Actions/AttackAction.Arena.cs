using System.Text.Json.Nodes;

namespace Movra.Server;

// The teams and fights of the arena.
internal sealed partial class AttackAction
{
    private const int ArenaFormationType = 200, AncientArenaFormationType = 500, MaxReplayLength = 500_000;

    private Arena Arena => Arena.Of(Player, Form);

    private bool IsForArena => Form.Int("pk_type") == Arena.PkType;

    public void enemyFormation()
    {
        var opponent = Arena.ViewOpponent(Form.Int("rank"));
        Reply["hsword"] = opponent.Power;
        Reply.Set("hformation.order", new JsonArray([.. opponent.Defence.Amounts().Select(slot =>
        {
            var hero = opponent.Player.GetHero(slot.Id).Record.DeepClone();
            (hero["id"], hero["hero_pos"]) = (slot.Id, slot.Amount);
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

    private static JsonArray CreateFighters(Player lord, JsonObject team) =>
        [.. team.Amounts().Select(slot => lord.GetHero(slot.Id).GetFighterData(slot.Amount))];

    private void BeginArenaFight()
    {
        var team = Arena.CheckTeam(Form.Tree("form_json"));
        var opponent = Arena.BeginFight(Form.Int("rank"));
        AddCamp(1, Player, team);
        AddCamp(2, opponent.Player, opponent.Defence);
        Reply.Set("replay.seed", Tx.Random.Next(1, int.MaxValue));

        void AddCamp(int camp, Player lord, JsonObject heroes)
        {
            Reply.Set($"campList.{camp}", CreateFighters(lord, heroes));
            Reply.Set($"names.{camp}", lord.Name);
            Reply.Set($"lord.{camp}", new JsonObject
            {
                ["uid"] = $"{lord.Id}", ["fashion"] = lord.Data.Text("lord.head"), ["lv"] = lord.Data.Int("lord.lv"),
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
