namespace Movra.Server;

/// <summary>A march that begins the work at a building, or joins members who were there first.</summary>
internal sealed class BuildMarch : SiteMarch
{
    public override MarchType Type => MarchType.Build;
}
