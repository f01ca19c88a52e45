using System.Diagnostics;
using Movra.Engine.Tests.Drawing;
using Movra.Game.Tests.City;

namespace Movra.Game.Tests.World;

/// <summary>This client and the real program, as two allies on one server.</summary>
public sealed class TwoClientsTests() : ServerTest("""{"soldier_list": {"S1": {"soldier_id": "S1", "sum": 50, "curnum": 50}}}""", "mid")
{
    protected override bool HasHabits => false;

    [WindowFact]
    public void Allies_talk_and_one_sees_the_march_of_the_other_move()
    {
        var world = EnterGame().GetWorldController()!;
        var folder = Directory.CreateTempSubdirectory("movra-neighbour-").FullName;
        using var other = Process.Start(Road.Program(Neighbour.Stage, "--data", folder, "--server", $"{Server.Address}"))!;
        other.BeginOutputReadLine();
        other.BeginErrorReadLine();
        try
        {
            WaitFor(() => Neighbour.Heard(Neighbour.Field) != null, 180);
            var field = Array.ConvertAll(Neighbour.Heard(Neighbour.Field)![Neighbour.Field.Length..].Split(' '), int.Parse);
            UIMain.Show(false);
            UIWorldMap.ShowAndMove(field[0], field[1], false, 0, null, null, true);
            WaitFor(() => world.GetMapGridData(1, field[0], field[1]) != null && LineMgr.instance != null);
            Assert.Null(LineMgr.instance!.GetLine("1"));

            Neighbour.Say(Neighbour.Go);
            WaitFor(() => LineMgr.instance.GetLine("1") != null);
            Assert.Empty(world.marchQueueList);
        }
        finally
        {
            other.Kill();
            other.WaitForExit();
            Directory.Delete(folder, recursive: true);
        }
    }
}
