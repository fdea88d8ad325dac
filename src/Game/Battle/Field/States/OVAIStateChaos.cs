/// <summary>Stumbles about.</summary>
public partial class OVAIStateChaos : OVAIState
{
}
