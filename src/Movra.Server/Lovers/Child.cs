using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// A lord's child, stored as an entry of "OffspringList". Its id begins with the lord's id and a dash.
/// </summary>
internal sealed class Child(Player player, JsonObject record)
{
    public const int Boy = 1, Girl = 2;
    public const int Single = 0, Proposing = 1, Married = 2;

    private const string SkillPool = "1";

    private static readonly string[] s_cardFields =
        ["OffspringId", "OffspringType", "OffspringName", "model", "Level", "Qual", "Gender", "o_p", "o_s"];

    public Player Lord => player;

    public JsonObject Record => record;

    public string Id => record.Text("OffspringId");

    public bool IsKnight => record.Int("TitleStatus") == 1;

    public int Status => record.Int("Status");

    public JsonObject? Spouse => record.Tree("CoupleInfo");

    public JsonNode? StageRow => player.Tables["child"][record.Text("OffspringType")];

    public Allowance Lessons => new(record, "TrainNum", "TrainCD", player.Tables["lord_power"]["train"], player.Now);

    public bool CanLearn => !IsAtLimit && Status != Proposing && record.Text("OffspringName") != "";

    private bool IsAtLimit => record.Int("Level") >= StageRow.Int("lv_limit");

    public static long LordOf(string id) => Player.IdOf(id.Split('-')[0]);

    public static JsonObject Newborn(Transaction tx, string id, int quality, int gender) => new()
    {
        ["OffspringId"] = id, ["OffspringType"] = $"baby_{quality}", ["OffspringName"] = "",
        ["model"] = gender == Boy ? "boy" : "girl", ["Level"] = 1, ["Exp"] = 0, ["TitleStatus"] = 0,
        ["Status"] = Single, ["Qual"] = quality, ["Gender"] = gender, ["o_p"] = SkillPool,
        ["o_s"] = tx.Random.Pick(tx.Tables["child_skill_effect"].GetOrAdd(SkillPool).ToList()).Key,
    };

    public static string PickName(Transaction tx, JsonNode child) => tx.Random.Pick(
        tx.Tables["round_player_name"].Select(row => row.Value.Text(child.Text("model")))
            .Where(name => name != "").ToList());

    /// <summary>Returns the buff and the power that a child or its spouse adds to the lord.</summary>
    public static (string Buff, double Value, long Power) SkillOf(GameTables tables, JsonNode child)
    {
        var skill = tables["child_skill_effect"].At($"{child.Text("o_p")}.{child.Text("o_s")}.{child.Text("Qual")}");
        var buff = skill.At("effect").Members().First().Key;
        var gainedLevels = child.Int("Level") - 1;
        return (buff, skill.Double("effect." + buff) + skill.Double("point_add") * gainedLevels,
            skill.Long("strength") + skill.Long("strength_add") * gainedLevels);
    }

    /// <summary>Returns what other lords see of the child.</summary>
    public JsonObject Card() =>
        new(s_cardFields.Select(key =>
            KeyValuePair.Create(key, record[key]?.DeepClone()))) { ["parentName"] = player.Name };

    /// <summary>Names the child. The first name is free; each further one costs an item or diamonds.</summary>
    public void GiveName(string name)
    {
        if (!LordAction.IsValidName(name))
            throw new RefusalException("clan_function_80");
        if (record.Text("OffspringName") != "")
            player.UseOrBuy("CHILD_CN1", 1);
        record["OffspringName"] = name;
        player.CountDeed(Deed.ChildName);
        Marriages.UpdateSpouse(this);
    }

    /// <summary>
    /// Gives the child a lesson. At the highest level of its stage, the child grows into the next one. Adults and
    /// knights need <see cref="GrantTitle"/> to advance.
    /// </summary>
    public void Learn()
    {
        if (!CanLearn)
            throw new RefusalException("child_cant_learn");
        Lessons.Change(-1);
        record["Exp"] = record.Int("Exp") + StageRow.Int("train_add");
        if (record.Int("Exp") < StageRow.Int("train_up"))
            return;
        (record["Level"], record["Exp"]) = (record.Int("Level") + 1, record.Int("Exp") - StageRow.Int("train_up"));
        if (IsAtLimit && StageRow.Text("grows_into") is { Length: > 0 } stage)
            record["OffspringType"] = stage;
        Marriages.UpdateSpouse(this);
    }

    public void GrantTitle()
    {
        if (!IsAtLimit || Status == Proposing || StageRow.Text("sealed_as") is not { Length: > 0 } rank)
            throw RefusalException.Impossible();
        if (StageRow.Int("need_seal") > 0)
            player.UseOrBuy("SEAL", StageRow.Int("need_seal"));
        record["OffspringType"] = rank;
        record["TitleStatus"] = 1;
        Marriages.UpdateSpouse(this);
    }
}
