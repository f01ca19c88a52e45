namespace Movra.Server;

internal sealed partial class GroupAction
{
    /// <summary>The alliance's forts, flags and mines, as the features that keep them describe them.</summary>
    public void groupBuildView() => Reply.Merge(Own(Rank.R1).Record(Player).Tree("buildings") ?? []);
}
