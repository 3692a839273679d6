import { getPolylineFromEncoded } from '../../domain/encodedPolylines';

// Recorded by phones in cars, for https://github.com/jbrodovsky/strapdown-rs. Thinned, and written as encoded lines.
//
// MIT License. Copyright (c) the authors of strapdown-rs.
// Permission is hereby granted, free of charge, to any person obtaining a copy of this software and associated documentation
// files (the "Software"), to deal in the Software without restriction, including without limitation the rights to use, copy,
// modify, merge, publish, distribute, sublicense, and/or sell copies of the Software, and to permit persons to whom the
// Software is furnished to do so, subject to the following conditions: The above copyright notice and this permission notice
// shall be included in all copies or substantial portions of the Software.
// THE SOFTWARE IS PROVIDED "AS IS", WITHOUT WARRANTY OF ANY KIND, EXPRESS OR IMPLIED, INCLUDING BUT NOT LIMITED TO THE
// WARRANTIES OF MERCHANTABILITY, FITNESS FOR A PARTICULAR PURPOSE AND NONINFRINGEMENT. IN NO EVENT SHALL THE AUTHORS OR
// COPYRIGHT HOLDERS BE LIABLE FOR ANY CLAIM, DAMAGES OR OTHER LIABILITY, WHETHER IN AN ACTION OF CONTRACT, TORT OR OTHERWISE,
// ARISING FROM, OUT OF OR IN CONNECTION WITH THE SOFTWARE OR THE USE OR OTHER DEALINGS IN THE SOFTWARE.

/** `told` holds the speeds, in tenths of a metre per second, and the accuracies in metres, as if they were places. */
interface Recording {
  secondsBetween: number;
  places: string;
  told: string;
}

/** Through a town, with an accuracy of up to 64 m. */
export const TOWN: Recording & { metres: number } = {
  metres: 10_438,
  secondsBetween: 3,
  places:
    'u|_sFvkuiML`@H@NBNERINAJ@HCBUA[?]@W?QBWFQ?UA]C[AWDO@MGEGEMAa@G_@Eg@Oo@Ia@GOCICYEa@Ce@Gi@Eg@Ie@C_@CMC?GM?OEOGW@O^Gl@Ev@Gx@Gz@Iz@Gx@Ez@Gt@Et@Cb@ANBC????A@CTIj@Gr@Et@Gt@Cv@Ep@Gn@Gr@Mv@G`AG~@Ix@In@C\\@NCh@En@Ix@Cj@Af@Ij@CT?D???DIX?b@CX?JAJ?H?DEBEP?XAVCZAXA^CR@B??@@ADA\\?n@Ez@KhAM`AIlAIdAEdAKt@MlAEjAG`AIbAE`AGdAKdAK`AI~@Ez@Gt@C\\?@????????@?CNCb@Gt@Cj@Cf@Ep@Et@G~@G~@G~@G|@Et@E^?NC@AVEj@Gv@G~@G~@IbAEdAIdAG`AIbAGdAIdAE`AGdAIdAIbAG~@Iz@Ex@I~@G|@Gv@Ez@E|@G|@Ix@Et@Gv@Er@En@E\\CRDB@???CFE`@En@Gv@Iv@Er@Cd@AR?H???BG^Qj@]b@_@`@_@b@g@f@g@j@i@j@i@j@k@l@m@p@o@j@k@`@OLB@@D??????????GBa@Pk@Xq@b@u@`@q@XW`@AZERA`@Gb@Il@[Xk@Yo@Kq@Fq@Tm@Zi@f@c@d@[p@Up@Mh@AJ@DONYPe@Pk@Lq@Ni@P]NYPUPUPUVYj@Wr@GdAN`A^~@h@v@n@n@n@j@n@n@b@h@LXI^Up@Sr@[v@Yt@Wx@[|@Y~@Yz@Yx@Wx@[p@Sv@O|@Ib@SA]a@k@o@o@o@o@q@q@s@s@m@q@k@g@c@KW?A@@?@?????AE[a@Yq@Qw@Qw@Sw@Sw@Sy@Sy@Uw@Sy@Qw@Qy@Oy@Eu@B}@E{@Cw@?{@C}@Iw@H{@J{@Lw@Rw@Tw@Vy@Vw@Vu@Nm@l@m@`@a@p@Q~@M`AMhAOhAOhAOhAKbAI`AIr@AZCVC\\KJAZCRMZU@WESOYSGOWG[Ka@YUUe@Ma@YQGKKCGCA@A??????A@ERI`@Qh@Ov@Sz@S|@S`AQ|@Q|@Mv@Gz@Kn@Mr@Qp@Wp@Up@Wt@Qz@O~@Q|@Q`AUdAUdAQdASdAW`A[v@_@r@e@n@a@l@c@p@o@h@g@n@a@p@a@j@a@`@g@Rk@Jo@Ak@Kg@Qe@Mc@ISECBCBCPGRIZEX?HC@@A?????????????AA?BA@@?@A@??CAMAQd@Qr@Ov@Or@Qh@Qf@Qn@Wl@Un@Ul@Sl@Qj@Sj@Uj@Uh@Uf@Sh@Sd@W\\]Ve@Bi@Em@Ak@?g@Ai@A_@GYK[G]MMGGABAA?????????G@WI_@Oe@Sc@Ui@Nm@b@o@f@m@b@g@Z[Lg@Ze@\\e@Zc@Ze@Zg@Zg@\\e@\\c@^e@\\i@^k@^m@`@i@`@e@^]Ta@Zc@Xm@\\e@\\c@\\c@T_@Xa@V_@Zg@Va@ZYT_@Ze@Zc@Z[Rc@Xg@\\e@Z[Xa@Za@b@a@`@a@\\a@b@c@`@a@f@a@d@_@b@a@f@g@h@i@d@c@f@SV[^_@`@_@b@g@\\a@`@_@`@_@b@ORAFURW`@]b@]ZUX[\\_@ZYVCPHC?MAB?@',
  told: 'm@_CVdBi@PGCFEFA??@BAAEAE@?A@AB@XG]D@[A@?VF?JB?@@@?Bk@?]@N@W?O@v@?f@?]?S?g@?KACAF@IAr@EhA?J@{@?PBOAK?a@@]?K@KA?@@?BAEAJ?PENIbBJZ??L??YCwAAU@O?AAE?J?HAA?QCEDUA@?\\Ad@?j@C?A{@@[BL?b@AU?N?nACZ@F?eA@a@IPJZ?l@?e@AZ@HA_@@QEG?F@U@BCJ@d@?X@B??Js@Ei@ImAGBCAC?Fi@FF?JAfAEcACIF@B?B?@G?D@?EL?F@`A?p@?t@@DH???A?@KIw@?cA@ICVBM?T?q@?QBAA??JAj@?j@@|@CCAuABg@@M?S?ACG?@@E?B?C?NEMBFAGB??B?J?H@BCK?D?HBI?E?L?UER@B?LA^?l@Bb@CX?HH??kACe@?e@AI@?AXAbA?VBZANFm@C{@E_@@_@CXAa@@I@CBIC@@KAOBDCjA@|B@DEJA@L????????_AC{AA_@@]?@Ad@?vA?JEGEFBy@DGBSAS???G?E?FA@?JC?AXAN@tB@o@Cc@?_@D]@S@E?p@?X?A?T??EMCaAAGBKBK@M@G?CEK@PCfAClA@e@Am@F]??@A@G@A?@?D?@?D??IA@WA|B@d@?gBCo@Ba@@DCC?AEHFvA@vA@ZE@@NA?@??KAgB@u@@[?K@A?G??A@A@@C@B@A?@ALGI?@AE@PDKAMMZJUBAAH?K@IIHBBFKIv@ECDMAA@I@IBC??AH@L?N?dA?b@IHA[F`@E@@HBy@@VBM?PAw@A|@Kl@DqA@V@VG_@FHFLE]Cx@FR@N???A?@@YAo@?s@?_@AGAS?G?FB@A@@XIM?JDHDQ?AE`@Ik@D?BIB?@WAK@DAHAD?B@@AACBADCYSLNF?@FNA?@TDM?C?LBHAC?b@Ap@Ap@Aa@?K@[@CBNMn@@VF@@@????@?AAA@??AIBFE?@E?FBECK@qA?i@?]@B@HCr@Cg@@EBGCD@B?A@D?A@A?@?@AB@VA@E[DO@IAA@N@@?HAn@?U?LEZ@`@@d@AB??@???????Ag@@cA@_@?ICD@i@AK@LE?@lA??Em@BKDDAA?EAA@C@N?E?O@MA@?D@A?n@?B@YACAU?J@VCB?A@B??Ee@?VBj@@g@?I?L?R@a@@I?NAd@Ag@?@?ACA?GCL@K@D@I@@?WCFCt@BV@k@@?AQAYAV@N@N@xB?[AiAKg@?EBf@@DD[BF?t@?p@OOHL?Z@@?',
};

export function getPositions({ secondsBetween, places, told }: Recording) {
  const values = getPolylineFromEncoded(told);
  return getPolylineFromEncoded(places).map((place, index) => ({
    time: index * secondsBetween * 1000,
    coords: {
      ...place,
      speed: Math.round((values[index]?.latitude ?? 0) * 1e5) / 10,
      accuracy: Math.round((values[index]?.longitude ?? 0) * 1e5),
    },
  }));
}
