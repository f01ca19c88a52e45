using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>What the city asks about the world outside, where nothing is under way yet.</summary>
internal sealed class WorldMessages : SocketAction
{
    public void REQ_EMBASSY_HELP() => Send(AckEmbassyHelp, []);

    public void REQ_MASS_GROUPWAR_VIEW() => Send(AckMassGroupwarView, []);
}
