namespace Movra.Game;

// Data about children, knights and weddings.
public partial class LoverController
{
    /// <summary>The kinds of knights that <see cref="GetKnightChilds"/> can return.</summary>
    public const int AllKnights = 0, SingleKnights = 1, MarriedKnights = 2;

    private const int Proposing = 1, Married = 2;

    /// <summary>The mail type under which the server counts unanswered proposals.</summary>
    public const int ProposalMailType = 11;

    public const string ProposalsChanged = "update_proposal_num";

    public bool HasProposals => Object.Need<ZubEmailController>().GetMailRedNumByType(ProposalMailType) > 0;

    private IEnumerable<JsonTree> Offspring =>
        ladyInfo.GetSubJsonTree("OffspringList").SubTrees().Select(static child => child.Row);

    public static JsonTree ChildRow(JsonTree child) => Table("child").SubTree(child.GetString("OffspringType"));

    public static string GetChildModel(string id) => Table("child").SubTree(id).GetString("model");

    /// <summary>Returns the part that the names of a child's model and portrait have in common.</summary>
    public static string GetLookName(JsonTree child) =>
        $"{GetChildModel(child.GetString("OffspringType"))}_{child.GetString("model")}";

    public static bool IsAtLevelLimit(JsonTree child) => child.GetInt("Level") == ChildRow(child).GetInt("lv_limit");

    public static bool IsTopRank(JsonTree child) => ChildRow(child).GetInt("quality") == MaxKnight();

    public static bool IsProposing(JsonTree child) =>
        child.GetInt("Status") == Proposing && child.GetInt("proposeTime") > Now;

    /// <summary>Returns the quality of the highest rank that a child can reach.</summary>
    public static int MaxKnight() =>
        Table("child").SubTrees().Select(static stage => stage.Row.GetInt("quality")).DefaultIfEmpty().Max();

    public static JsonTree? GetChildSkill(string poolId, string skillId, string skillNum) =>
        Table("child_skill_effect").GetSubJsonTree($"{poolId}.{skillId}.{skillNum}");

    public static JsonTree GetSkill(JsonTree child) =>
        GetChildSkill(child.GetString("o_p"), child.GetString("o_s"), child.GetString("Qual")) ?? JsonTree.Empty;

    /// <summary>Returns the value of a child's skill in percent.</summary>
    public static float GetSkillPercent(JsonTree child)
    {
        var skill = GetSkill(child);
        var effect = GetSkill(child).SubTree("effect");
        return (effect.GetFloat(effect.Keys.FirstOrDefault("none"))
            + skill.GetFloat("point_add") * (child.GetInt("Level") - 1)) * 100;
    }

    public static string FormatSkill(JsonTree child, float percent) =>
        $"{Localization.Get(GetSkill(child).GetString("skill_name"))} +{percent:0.00}%";

    public static string GetChildSKillString(JsonTree childInfo) =>
        Localization.NameValue(Localization.Get("child_6"), FormatSkill(childInfo, GetSkillPercent(childInfo)));

    /// <summary>Returns the reward tiers for a wedding's blessings, starting with the lowest score.</summary>
    public static List<JsonTree> blessingList() =>
        [.. Table("blessing_reward").SubTrees().Select(static tier => tier.Row)
            .OrderBy(static tier => tier.GetInt("score"))];

    /// <summary>Whether a reward for the blessings of a knight's wedding can be claimed.</summary>
    public static bool haveBlessGift(JsonTree childInfo) => blessingList()
        .Where((tier, i) =>
            tier.GetInt("score") <= childInfo.GetInt("blessingVal") && childInfo.GetInt($"w_g_t.{i + 1}") != 1).Any();

    public static List<ID_Count> GetBlessReward(int i) => JsonTree.ToID_CountArray(blessingList()[i].SubTree("reward"));

    /// <summary>Returns a child's entry in the property store itself, not a copy.</summary>
    public JsonTree? GetChildInfo(string id) => ladyInfo.IsEmpty ? [] : ladyInfo.GetSubJsonTree("OffspringList." + id);

    public JsonTree Child(string id) => GetChildInfo(id) ?? JsonTree.Empty;

    /// <summary>Returns how many lessons a child can take now.</summary>
    public int GetChildTrainTimes(string id) =>
        GetChildLvLimit(Child(id).GetString("OffspringType")) == Child(id).GetInt("Level")
            ? 0
            : GetRecoveredCount(Child(id), "TrainNum", "TrainCD", MaxAutoTrain, RecoveryTrainTime);

    /// <summary>
    /// Returns how many training items a child needs to reach its level limit or the limit of the stage "adult_1",
    /// whichever is higher.
    /// </summary>
    public int MaxUseTrainNum(string id)
    {
        var child = Child(id);
        var row = ChildRow(Child(id));
        var limit = Math.Max(row.GetInt("lv_limit"), Table("child").GetInt("adult_1.lv_limit"));
        var missing = row.GetInt("train_up") * (limit - child.GetInt("Level")) - child.GetInt("Exp");
        float experiencePerItem = Table("item").GetInt(TRAIN_ITEM + ".effect.train_time") * row.GetInt("train_add");
        return experiencePerItem == 0 ? 0 : (int)MathF.Ceiling(missing / experiencePerItem);
    }

    public int GetChildNumByGirl(string id) => Offspring.Count(child => child.GetString("MumId") == id);

    /// <summary>Whether any child has a name.</summary>
    public bool CheckChildName() => Offspring.Any(static child => child.GetString("OffspringName") != "");

    /// <summary>Returns the number of children who have reached a level.</summary>
    public int CheckChildLv(int lv) => Offspring.Count(child => child.GetInt("Level") >= lv);

    /// <summary>Returns the children who aren't knights yet.</summary>
    public List<JsonTree> GetChilds() => [.. Offspring.Where(static child => child.GetInt("TitleStatus") == 0)];

    public List<JsonTree> GetKnightChilds(int knightKind) =>
        [.. Offspring.Where(child => child.GetInt("TitleStatus") == 1 && knightKind switch
        {
            AllKnights => true,
            SingleKnights => child.GetInt("Status") <= Proposing,
            MarriedKnights => child.GetInt("Status") == Married,
            _ => false,
        })];

    /// <summary>Returns the single knights who have no open proposal.</summary>
    public List<JsonTree> GetNoMarriageChilds() =>
        GetKnightChilds(SingleKnights).FindAll(static knight => knight.GetInt("proposeTime") <= Now);

    /// <summary>Returns the player's knights who could marry the given knight.</summary>
    public List<JsonTree> GetNoMarriageChildsByQual(JsonTree partner) => GetNoMarriageChilds()
        .FindAll(knight =>
            knight.GetInt("Qual") == partner.GetInt("Qual") && knight.GetInt("Gender") != partner.GetInt("Gender"));

    /// <summary>Returns the married knights whose wedding hasn't been shown yet.</summary>
    public List<JsonTree> GetNeedWeddingChildren() =>
        [.. Offspring.Where(static child => child.GetInt("Status") == Married && child.GetInt("MarriageShow") == 1)];

    /// <summary>Whether the player's knights already have a partner with the same skill.</summary>
    public bool IsSameAttrPartner(JsonTree partner) => HasMoreSameAttrPartner(partner, 1);

    /// <summary>Whether the player's knights already have a minimum number of partners with the same skill.</summary>
    public bool HasMoreSameAttrPartner(JsonTree partner, int minCount) =>
        GetKnightChilds(MarriedKnights)
            .Count(knight => knight.GetString("CoupleInfo.o_s") == partner.GetString("o_s")) >= Math.Max(1, minCount);

    public bool ChildRed() =>
        GetChilds().Any(child => HasLessons(child) && !(IsAtLevelLimit(child) && IsTopRank(child)));

    public bool KnightRed(int knightKind) =>
        GetKnightChilds(knightKind)
            .Any(knight =>
                HasLessons(knight) && !IsProposing(knight) && !(IsAtLevelLimit(knight) && !IsTopRank(knight)));

    public bool HomeRed() => GetCurCall() > 0 || RedGame() > 0 || ChildRed() || KnightRed(AllKnights) || HasProposals;

    public bool HasLessons(JsonTree child) => GetChildTrainTimes(child.GetString("OffspringId")) > 0;

    private static int GetChildLvLimit(string stageId)
    {
        static bool IsKnight(string stage) => stage.StartsWith("Knight", StringComparison.Ordinal);
        var type = Table("child").SubTree(stageId).GetString("type");
        return Table("child").SubTrees()
            .Where(stage => stage.Row.GetString("type") == type && IsKnight(stage.Key) == IsKnight(stageId))
            .Select(static stage => stage.Row.GetInt("lv_limit")).DefaultIfEmpty().Max();
    }
}
