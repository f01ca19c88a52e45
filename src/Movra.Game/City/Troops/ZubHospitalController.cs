namespace Movra.Game;

/// <summary>The wounded and their healing.</summary>
public class ZubHospitalController : XActorBehaviour;
