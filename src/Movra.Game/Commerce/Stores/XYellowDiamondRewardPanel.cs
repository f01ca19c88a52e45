namespace Movra.Game;

/// <summary>Shows a membership level of an external service, with its rewards.</summary>
[RequiresChild("level", typeof(Label))]
[RequiresChild("list", typeof(XList))]
public sealed class XYellowDiamondRewardPanel : XUIBehaviour
{
    /// <summary>
    /// The "level" of the membership and its "reward", a list that alternates between item ids and counts.
    /// </summary>
    [NotInTemplate]
    public JsonTree? info
    {
        get;
        set
        {
            field = value;
            FindWidget<Label>("level").SetTextKey(value?.GetString("level"));
            var list = xWidget<XList>("list");
            var rewards = (value?.GetStringList("reward") ?? []).Chunk(2).ToList();
            list.Resize(rewards.Count);
            foreach (var (i, pair) in rewards.Index())
                list[i].Object.Need<XItemCount>().SetItemCount(pair[0],
                    int.Parse(pair[^1], CultureInfo.InvariantCulture));
        }
    }
}
