/*
 * Checks the game's state machine around leaving and returning to the app, quitting, and entering
 * states. States are reached through GotoState or StartBattle, and the effects are read from
 * currentState and from events on the game's or the main actor's bus.
 */
namespace Movra.Game.Tests.Core;

public class GlobalManagerTests : GameTest
{
    [Theory]
    [InlineData("City", 12, "City", 12f)]
    [InlineData("City", 12.5f, "Update", 0f)]
    [InlineData("UserPlatformLogin", 12.5f, "UserPlatformLogin", 0f)]
    [InlineData("arena", 12.5f, "arena", 12.5f)]
    public void Long_absence_restarts_the_client(string state, float secondsAway, string expectedState,
        float reportedSeconds)
    {
        GlobalManager.main_actor = new SceneObject("player");
        var seconds = 0f;
        GlobalManager.main_actor.AddComponent<EventController>()
            .SetEventListener("OnAppEnterForeground", null, e => seconds = e.ps.GetFloat("keepTime"));
        Game.GotoState(state);

        Host.Application.SetVisible(false);
        Host.Clock.Skip(secondsAway);
        Host.Application.SetVisible(true);

        Assert.Equal(expectedState, Game.currentState!.name);
        Assert.Equal(reportedSeconds, seconds, 3);
    }

    [Fact]
    public void Quitting_fires_an_event_and_prevents_further_state_changes()
    {
        var isEventFired = false;
        // With game time stopped, quitting must still finish, so its delay cannot depend on the
        // scaled clock.
        Host.Clock.Scale = 0;
        Game.eventService.SetEventListener("on_exit", null, _ => isEventFired = true);
        Game.Quit();

        Assert.True(isEventFired);
        // Between Quit and the actual exit, state changes are ignored.
        Game.GotoState("City");
        Assert.Equal("Update", Game.currentState!.name);
        Assert.False(Host.Application.IsQuitRequested);
        Host.Run(0.3f);
        Assert.True(Host.Application.IsQuitRequested);
    }

    [Fact]
    public void Entering_and_leaving_a_state_fires_events()
    {
        var events = new List<string>();
        foreach (var name in new[] { "leave_Update_state", "enter_City_state", "leave_City_state" })
            Game.eventService.SetEventListener(name, null, e => events.Add(e.eventName));

        Game.StartBattle("City", new JsonTree());
        // Starting the state that is already active leaves it and enters it again.
        Game.StartBattle("City", new JsonTree());

        Assert.Equal(["leave_Update_state", "enter_City_state", "leave_City_state", "enter_City_state"], events);
    }
}
