namespace Movra.Game;

/// <summary>A state that runs its coroutines on a component.</summary>
public abstract class IStateWithStepRoutine(string name, XSmartBehaviour owner) : IState(name)
{
    protected readonly XSmartBehaviour m_owner = owner;
}
